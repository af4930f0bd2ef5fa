/** From the help assistant to a person, with one case for one wish. */
import { isRefusedForGood } from '@/services/http/lost-answer';
import { closePress, openPresses, sendOrFind } from '@/services/http/send-or-find';
import {
  handOffToSupport,
  type OpenedCase,
  type SupportHandoffRequest,
} from '@/services/support/support-chat.service';
import { uuidV4 } from '@/utils/uuid-v4';

type Wish = Omit<SupportHandoffRequest, 'requestId'>;

/**
 * Known by its words: opened anew, the assistant has another token for the same ones. Without any, the conversation is
 * all that a person gets, and each is a wish of its own.
 */
function pressOf({ message, contextToken, topic, audience, ...about }: Wish): string {
  const { bookingId, projectId, businessAccountId } = about;
  const words = message ?? contextToken;
  return `hand-over ${JSON.stringify([words, topic, audience, bookingId, projectId, businessAccountId])} `;
}

/** The same wish has the same id until somebody hears what became of it, also after the screen or the app was closed. */
export function newHandOver(wish: Wish): SupportHandoffRequest {
  const press = pressOf(wish);
  const [open] = openPresses(press);
  return { ...wish, requestId: open?.slice(press.length) ?? uuidV4() };
}

export async function handOver(request: SupportHandoffRequest): Promise<OpenedCase> {
  const what = pressOf(request) + request.requestId;
  try {
    return await sendOrFind<OpenedCase, never>({
      what,
      send: () => handOffToSupport(request),
      // The service tells by the id whether it has opened the case: sending again is the way to ask.
      find: async () => null,
    });
  } catch (failure) {
    // Asked for again it has to be a new request.
    if (isRefusedForGood(failure)) closePress(what);
    throw failure;
  }
}
