import { getBookingById } from '@/services/bookings/booking.service';
import type { BookingStatus } from '@/services/bookings/booking.types';
import { isLostAnswer } from '@/services/http/lost-answer';

export const JOB_CHANGED = 'This job has changed. We refreshed it.';

export class JobChangedError extends Error {
  override message = JOB_CHANGED;
}

/**
 * For a press that a job allows for a while only. When it is refused because the other side, a colleague or support has moved
 * the job on, the job itself tells so, whatever reason the service gives.
 */
export async function orJobChanged<Sent>(
  isThere: (status: BookingStatus) => boolean,
  jobId: string,
  press: () => Promise<Sent>,
): Promise<Sent> {
  try {
    return await press();
  } catch (failure) {
    if (isLostAnswer(failure)) throw failure;
    const job = await getBookingById(jobId).catch(() => null);
    throw job && !isThere(job.status) ? new JobChangedError() : failure;
  }
}
