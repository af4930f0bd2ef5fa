/** What both sides can do about a booked job beside its usual steps. */
import { apiClient } from '@/services/http/api-client.service';
import { answerData, answerRecord, listOf } from '@/services/http/service-answer';
import { pathSegment } from '@/utils/path-segment';
import { givenText, givenWord, id, lazy, record, text, type RecordOf } from '@/utils/record-fields';
import { filled, readRecords } from '@/utils/records';

const rescheduleRequestRecord = lazy(() =>
  record({
    id: id(),
    status: givenWord<'pending' | 'accepted' | 'declined'>(),
    requestedByRole: givenWord<'provider' | 'customer'>(),
    proposedScheduledAt: givenText(),
    reason: text(),
  }),
);
/** Somebody's wish to move a booking to another time. */
export type RescheduleRequest = RecordOf<typeof rescheduleRequestRecord>;

const reopenedRequestRecord = lazy(() => record({ newBookingId: id() }));

const post = async (bookingId: string, action: string, body?: object): Promise<unknown> =>
  answerData(await apiClient.post(`/api/v1/bookings/${pathSegment(bookingId)}/${action}`, body));

/** The Service Provider will do a job that is paid. */
export const confirmPaidJob = (bookingId: string): Promise<unknown> =>
  post(bookingId, 'confirm-paid');

export async function getRescheduleRequests(bookingId: string): Promise<RescheduleRequest[]> {
  const path = `/api/v1/bookings/${pathSegment(bookingId)}/reschedule-requests`;
  const response = await apiClient.get(path);
  return readRecords(rescheduleRequestRecord(), listOf(response.data?.data));
}

export const requestReschedule = (
  bookingId: string,
  proposedScheduledAt: string,
  reason?: string,
): Promise<unknown> =>
  post(bookingId, 'reschedule-requests', filled({ proposedScheduledAt, reason: reason?.trim() }));

export const respondToReschedule = async (
  requestId: string,
  decision: 'accepted' | 'declined',
): Promise<unknown> =>
  answerData(
    await apiClient.post(`/api/v1/reschedule-requests/${pathSegment(requestId)}/respond`, {
      decision,
    }),
  );

/** The customer confirms that the Service Provider is there, where the map says otherwise. */
export const overrideArrival = (bookingId: string, reason: string): Promise<unknown> =>
  post(bookingId, 'arrival-override', { reason: reason.trim() });

/** Stops a job that has begun; support decides how it ends. */
export const stopJobAfterArrival = (bookingId: string, reason: string): Promise<unknown> =>
  post(bookingId, 'stop-after-arrival', { reason: reason.trim() });

/** The customer gets everything back. */
export const reportProviderNoShow = (bookingId: string, reason?: string): Promise<unknown> =>
  post(bookingId, 'report-no-show', filled({ reason: reason?.trim() }));

/** Sends a job that its Service Provider cancelled out again, as a new request. */
export async function findAnotherProvider(bookingId: string): Promise<{ newBookingId: string }> {
  const path = `/api/v1/bookings/${pathSegment(bookingId)}/find-another-provider`;
  return answerRecord(await apiClient.post(path), reopenedRequestRecord);
}
