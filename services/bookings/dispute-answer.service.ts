import { getDisputeById, respondToDispute } from '@/services/bookings/booking.service';
import { sendOrCheck } from '@/services/http/send-once';
import { plainWords } from '@/utils/plain-words';

type ClaimAnswer = Parameters<typeof respondToDispute>[1];

/**
 * Answers a customer's problem report, once: an answer that is there already is never written over. Gives the response
 * that the service holds then, and whether it is this one; its words may have been tidied up.
 */
export async function answerClaim(id: string, answer: ClaimAnswer) {
  const findAnswer = async () => {
    const dispute = await getDisputeById(id);
    return dispute.providerRespondedAt ? dispute : null;
  };
  const held =
    (await findAnswer()) ??
    (await sendOrCheck(async () => {
      await respondToDispute(id, answer);
      return null;
    }, findAnswer));
  const response = held ? (held.providerResponse ?? '') : answer.response;
  return { response, isOwn: plainWords(response) === plainWords(answer.response) };
}
