import { getDisputeById, respondToDispute } from '@/services/bookings/booking.service';
import type { DisputeCase } from '@/services/bookings/booking.types';
import { sendOrFind } from '@/services/http/send-or-find';
import { plainWords } from '@/utils/plain-words';

type ClaimAnswer = Parameters<typeof respondToDispute>[1];

/**
 * Answers a customer's problem report, once: an answer that is there already is never written over. Gives the response
 * that the service holds then, and whether it is this one; its words may have been tidied up.
 */
export async function answerClaim(id: string, answer: ClaimAnswer) {
  const find = async () => {
    const held = await getDisputeById(id);
    return held.providerRespondedAt ? held : null;
  };
  const held = await sendOrFind<DisputeCase | null, DisputeCase>({
    what: `answer claim ${id}`,
    // Asked right before, which also wakes a connection on which the phone would send the answer twice by itself.
    send: async () => {
      const earlier = await find();
      if (!earlier) await respondToDispute(id, answer);
      return earlier;
    },
    find,
  });
  const response = held ? (held.providerResponse ?? '') : answer.response;
  return { response, isOwn: plainWords(response) === plainWords(answer.response) };
}
