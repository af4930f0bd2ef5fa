/** Single jobs that the service offers to one Service Provider at a time, for a short while. Amounts are whole centavos. */
import { acceptOffer, getBookingById } from '@/services/bookings/booking.service';
import { isGoneError } from '@/services/http/error-message';
import { sendOrCheck } from '@/services/http/send-once';
import { getTabAccountId } from '@/services/storage/secure-storage';
import { id, lazy, number, record, text, type RecordOf } from '@/utils/record-fields';

const jobOfferRecord = lazy(() =>
  record({
    bookingId: id(),
    /** What the answer goes to. */
    offerId: text(),
    city: text(),
    amount: number(),
    /** What the Service Provider keeps of it. */
    estimatedTakeHome: number(),
    serviceName: text(),
    /** Of the notice that tells of the offer. */
    title: text(),
  }),
);
export type JobOffer = RecordOf<typeof jobOfferRecord>;

/** An offer as a live event brings it, or nothing where it names no job. */
export const readJobOffer = (payload: unknown): JobOffer | undefined =>
  jobOfferRecord().safeParse(payload).data;

/** Takes the job, and gives its booking's id. Whoever has it already is told so, whatever became of the answer. */
export const takeOfferedJob = ({ offerId, bookingId }: JobOffer): Promise<string> =>
  sendOrCheck(
    async () => (await acceptOffer(offerId ?? ''))?.booking_id || bookingId,
    async () => (await isMine(bookingId)) && bookingId,
  );

async function isMine(bookingId: string): Promise<boolean> {
  try {
    return (await getBookingById(bookingId)).providerUserId === getTabAccountId();
  } catch (error) {
    // Nobody is shown a job that went to somebody else.
    if (isGoneError(error)) return false;
    throw error;
  }
}
