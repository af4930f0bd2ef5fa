/**
 * Gets a job request to the service once, however often its answer is lost. The service knows a request by its
 * `clientRequestId`: a further try gets back what arrived first, whatever has been changed since.
 */
import { z } from 'zod';

import { createJobRequest } from '@/services/bookings/booking.service';
import { isCancelledStatus } from '@/services/bookings/booking-status';
import type { Booking, NewJobRequest } from '@/services/bookings/booking.types';
import { bookingsMadeSince } from '@/services/bookings/recent-bookings';
import { isLostAnswer } from '@/services/http/lost-answer';
import { sendUnderId, sendOrCheck } from '@/services/http/send-once';
import { serviceNow } from '@/services/http/service-time';
import { listBookingMedia } from '@/services/media/job-media.service';
import {
  getSecureItem,
  getTabAccountId,
  keepSecureItem,
  setSecureItem,
} from '@/services/storage/secure-storage';
import { DAY_MS } from '@/utils/manila-clock';
import { isSameValue } from '@/utils/same-value';

// Which ones have gone out, while nobody has heard what became of them

const timesSchema = z.record(z.string(), z.number());
const unheardKey = () => `dalvenora.unheard-requests.${getTabAccountId() ?? ''}`;

/** When each first went out, by the request's id. After a day nobody looks for it any more. */
function readUnheard(): Record<string, number> {
  const text = getSecureItem(unheardKey());
  const times = text === undefined ? {} : timesSchema.parse(JSON.parse(text));
  return Object.fromEntries(Object.entries(times).filter(([, at]) => serviceNow() - at < DAY_MS));
}

const noteUnheard = (requestId: string) =>
  setSecureItem(unheardKey(), JSON.stringify({ [requestId]: serviceNow(), ...readUnheard() }));

function noteHeard(requestId: string): void {
  const { [requestId]: _, ...others } = readUnheard();
  keepSecureItem(unheardKey(), JSON.stringify(others));
}

function unheardSince(requestId: string): number | null {
  try {
    return readUnheard()[requestId] ?? null;
  } catch {
    // While the encrypted store is closed nobody is signed in, and nothing was sent.
    return null;
  }
}

/** Whether the service may hold the request already, though no try was answered. */
export const mayHaveArrived = (requestId: string): boolean => unheardSince(requestId) !== null;

// What the service holds

/** What the answer shows of a request that was sent. */
type Content = Omit<NewJobRequest, 'clientRequestId' | 'mediaIds' | 'fromBookingId'>;

/** A field that the answer leaves out says nothing against it. */
function holds(booking: Booking, content: Partial<Content>): boolean {
  const shown = new Map<string, unknown>(Object.entries(booking));
  return Object.entries(content).every(
    ([name, value]) => !shown.has(name) || isSameValue(shown.get(name), value),
  );
}

const requestsMadeSince = async (since: number): Promise<Booking[]> =>
  (await bookingsMadeSince(since)).filter(({ bookingType }) => bookingType !== 'fixed_price');

/** The request that an unanswered try has left with the service; null when none did. Fails when it can't be asked. */
export async function findUnanswered(
  requestId: string,
  content: Partial<Content>,
): Promise<Booking | null> {
  const since = unheardSince(requestId);
  const made = since === null ? [] : await requestsMadeSince(since);
  return made.find((booking) => holds(booking, content)) ?? null;
}

// Sending

interface SentRequest {
  booking: Booking;
  /** The service holds the request as an earlier try brought it, without what was changed since. */
  lacksChanges: boolean;
}

const contentOf = ({
  clientRequestId: _id,
  mediaIds: _media,
  fromBookingId: _source,
  ...content
}: NewJobRequest): Content => content;

/** What was taken out of the form since is a change too. */
const NOTHING: Partial<Content> = {
  subcategoryId: undefined,
  budgetMin: undefined,
  budgetMax: undefined,
  budgetUnknown: undefined,
  intakeAnswers: undefined,
};

async function holdsAll(
  booking: Booking,
  request: NewJobRequest,
  hasLostFiles: boolean,
): Promise<boolean> {
  if (!holds(booking, { ...NOTHING, ...contentOf(request) })) return false;
  if (hasLostFiles) return true;
  const { mediaIds = [] } = request;
  const items = await listBookingMedia(booking.id).then(
    (media) => media.items,
    () => null,
  );
  if (!items) return mediaIds.length === 0;
  // What was taken out of the form since must not be in it either.
  return items.length === mediaIds.length && items.every(({ id }) => mediaIds.includes(id));
}

/** The same id for the same request each time, so that a lost answer makes no third one. */
const idAfter = (id: string): string => {
  const last = (parseInt(id.slice(-12), 16) + 1) % 2 ** 48;
  return id.slice(0, -12) + last.toString(16).padStart(12, '0');
};

async function create(request: NewJobRequest): Promise<Booking> {
  const booking = await createJobRequest(request);
  if (!isCancelledStatus(booking.status)) return booking;
  // An earlier try had arrived, and the customer has cancelled it since: this is a new wish.
  return createJobRequest({ ...request, clientRequestId: idAfter(request.clientRequestId) });
}

/** With `hasLostFiles` the phone has lost what was picked: files that an earlier try brought are no change. */
export async function sendJobRequest(
  request: NewJobRequest,
  { hasLostFiles = false } = {},
): Promise<SentRequest> {
  const { clientRequestId: requestId } = request;
  const isRepeat = mayHaveArrived(requestId);
  noteUnheard(requestId);
  try {
    const booking = await sendOrCheck(
      () => sendUnderId(() => create(request)),
      () => findUnanswered(requestId, contentOf(request)).catch(() => null),
    );
    noteHeard(requestId);
    const isComplete = !isRepeat || (await holdsAll(booking, request, hasLostFiles));
    return { booking, lacksChanges: !isComplete };
  } catch (error) {
    if (!isRepeat && !isLostAnswer(error)) noteHeard(requestId);
    throw error;
  }
}
