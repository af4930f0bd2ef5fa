/** Calls inside the app between the two sides of a booking: neither sees the other's phone number. */
import { apiClient } from '@/services/http/api-client.service';
import { answerRecord } from '@/services/http/service-answer';
import { pathSegment } from '@/utils/path-segment';
import { givenWord, id, lazy, record, word, type RecordOf } from '@/utils/record-fields';
import { z } from 'zod';

/** Why somebody can't call now. */
export type NoCallReason =
  | 'switched_off'
  | 'not_participant'
  | 'reassigned'
  | 'cancelled'
  | 'not_paid'
  | 'no_provider'
  | 'window_closed'
  | 'chat_required';

const availabilityRecord = lazy(() =>
  record({ available: z.boolean(), reason: word<NoCallReason>() }),
);
type CallAvailability = RecordOf<typeof availabilityRecord>;

const callRecord = lazy(() =>
  record({
    id: id(),
    /** Any other word: the call is over. */
    status: givenWord<'ringing' | 'active' | 'ended' | 'declined'>(),
    youAre: word<'caller' | 'callee'>(),
  }),
);
export type CallRecord = RecordOf<typeof callRecord>;

const availabilityAnswer = lazy(() => z.object({ call: availabilityRecord() }));
const callAnswer = lazy(() => z.object({ call: callRecord() }));

const ofBooking = (bookingId: string) => `/api/v1/bookings/${pathSegment(bookingId)}`;
const ofCall = (callId: string) => `/api/v1/calls/${pathSegment(callId)}`;

export const checkCallPermission = async (bookingId: string): Promise<CallAvailability> =>
  answerRecord(await apiClient.get(`${ofBooking(bookingId)}/call-availability`), availabilityAnswer)
    .call;

export const startCall = async (
  bookingId: string,
  type: 'voice' = 'voice',
): Promise<{ call: CallRecord }> =>
  answerRecord(await apiClient.post(`${ofBooking(bookingId)}/calls`, { type }), callAnswer);

export const getCall = async (callId: string): Promise<CallRecord> =>
  answerRecord(await apiClient.get(ofCall(callId)), callAnswer).call;

export const answerCall = async (callId: string): Promise<{ call: CallRecord }> =>
  answerRecord(await apiClient.post(`${ofCall(callId)}/accept`, {}), callAnswer);

export async function declineCall(callId: string): Promise<void> {
  await apiClient.post(`${ofCall(callId)}/decline`, {});
}

export async function endCall(callId: string): Promise<void> {
  await apiClient.post(`${ofCall(callId)}/end`, {});
}
