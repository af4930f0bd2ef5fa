/** Creates a booking at a fixed price, once, also over a connection that loses answers. */
import { createBooking } from '@/services/bookings/booking.service';
import type { Booking, BookingStatus, NewBooking } from '@/services/bookings/booking.types';
import { apiClient } from '@/services/http/api-client.service';
import { isLostAnswer } from '@/services/http/lost-answer';
import { answerList } from '@/services/http/service-answer';
import { instantOf, MINUTE_MS } from '@/utils/manila-clock';

/** When a booking was first sent whose answer never came. It outlives the screen: the next try may come from a new one. */
const unanswered = new Map<string, number>();

const LIST_SIZE = 50;

/** What the service made: its own price counts. */
export type MadeBooking = Pick<Booking, 'id' | 'totalAmount'>;

const UNPAID: ReadonlySet<BookingStatus> = new Set(['pending', 'matched', 'payment_pending']);

/** The booking that an unanswered call left behind, if it was carried out. */
async function findSent(sent: NewBooking, sentAt: number): Promise<MadeBooking | null> {
  const bookings: Booking[] = answerList(
    await apiClient.get('/api/v1/bookings', {
      params: { status: 'active', page: 1, pageSize: LIST_SIZE, sort: 'newest' },
    }),
  );
  const found = bookings.find((booking) => {
    // Ages are compared, since the phone's clock may be wrong. Without the service's own time it gets a minute's grace.
    const answeredAt = instantOf(booking.serverTime) ?? Date.now() - MINUTE_MS;
    const age = answeredAt - (instantOf(booking.createdAt) ?? 0);
    return (
      booking.bookingType === 'fixed_price' &&
      UNPAID.has(booking.status) &&
      booking.subcategoryId === sent.subcategoryId &&
      instantOf(booking.scheduledAt) === instantOf(sent.scheduledAt) &&
      age <= Date.now() - sentAt
    );
  });
  return found ?? null;
}

/** After a lost answer it looks for the booking before it creates another. */
export async function createFixedPriceBooking(booking: NewBooking): Promise<MadeBooking> {
  const key = JSON.stringify(booking);
  const earlier = unanswered.get(key);
  const known = earlier === undefined ? null : await findSent(booking, earlier);
  const made = known ?? (await send(booking, key, earlier ?? Date.now()));
  unanswered.delete(key);
  return made;
}

async function send(booking: NewBooking, key: string, sentAt: number): Promise<MadeBooking> {
  try {
    const made = await createBooking(booking);
    if (!made.id) throw new Error('We could not read the answer. Please try again.');
    return made;
  } catch (error) {
    if (!isLostAnswer(error)) throw error;
    unanswered.set(key, sentAt);
    const found = await findSent(booking, sentAt).catch(() => null);
    if (found === null) throw error;
    return found;
  }
}
