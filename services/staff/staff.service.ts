/** A Service Provider's team, and who of it does a job. */
import { getBookingById } from '@/services/bookings/booking.service';
import { apiClient } from '@/services/http/api-client.service';
import { sendOrFind } from '@/services/http/send-or-find';
import { answerRecords } from '@/services/http/service-answer';
import { pathSegment } from '@/utils/path-segment';
import { givenWord, id, lazy, record, text, type RecordOf } from '@/utils/record-fields';

const PROVIDERS = '/api/v1/providers';

const staffMemberRecord = lazy(() =>
  record({
    /** The membership's, by which a booking names who does the job. */
    id: id(),
    userId: text(),
    userName: text(),
    roleTitle: text(),
    status: givenWord<
      'invited' | 'pending_review' | 'approved' | 'rejected' | 'suspended' | 'deactivated'
    >(),
  }),
);
export type StaffMember = RecordOf<typeof staffMemberRecord>;

export const getMyStaff = async (): Promise<StaffMember[]> =>
  answerRecords(await apiClient.get(`${PROVIDERS}/staff`), staffMemberRecord);

/** Null gives the job back to the Service Provider. */
export async function assignStaffToBooking(
  bookingId: string,
  staffId: string | null,
): Promise<void> {
  await apiClient.post(`${PROVIDERS}/bookings/${pathSegment(bookingId)}/assign-staff`, { staffId });
}

/** Fails only when the service names somebody else, or can't be asked. */
export async function giveJobTo(bookingId: string, staffId: string | null): Promise<void> {
  await sendOrFind<unknown, boolean>({
    what: `job ${bookingId} done by ${staffId}`,
    send: () => assignStaffToBooking(bookingId, staffId),
    find: async () => ((await getBookingById(bookingId)).performerStaffId ?? null) === staffId,
  });
}
