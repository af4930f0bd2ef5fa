/** From the help assistant to a person, with one case for one wish. */
import { ApiError } from '@/services/http/api-client.service';
import { isLostAnswer } from '@/services/http/lost-answer';
import { closePress, openPresses, sendOrFind } from '@/services/http/send-or-find';
import {
  handOffToSupport,
  type OpenedCase,
  type SupportHandoffRequest,
} from '@/services/support/support-chat.service';
import { uuidV4 } from '@/utils/uuid-v4';

type Wish = Omit<SupportHandoffRequest, 'requestId'>;

/** The conversation's token isn't part of it: opened anew, the assistant has another one for the same words. */
const pressOf = ({ message, topic, audience, bookingId, projectId, businessAccountId }: Wish) =>
  `hand-over ${JSON.stringify([message, topic, audience, bookingId, projectId, businessAccountId])} `;

/** The same wish has the same id until somebody hears what became of it, also after the screen or the app was closed. */
export function newHandOver(wish: Wish): SupportHandoffRequest {
  const press = pressOf(wish);
  const [open] = openPresses(press);
  return { ...wish, requestId: open?.slice(press.length) ?? uuidV4() };
}

/** Turned down for good: asked for again it has to be a new request. */
export const isRefusedHandOver = (failure: unknown): failure is ApiError =>
  failure instanceof ApiError && !isLostAnswer(failure) && ![401, 429].includes(failure.status);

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
    if (isRefusedHandOver(failure)) closePress(what);
    throw failure;
  }
}
