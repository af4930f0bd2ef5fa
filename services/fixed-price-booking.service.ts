/** Creates a booking at a fixed price, once, also over a connection that loses answers. */
import { apiClient } from '@/services/api-client.service';
import { createBooking } from '@/services/booking.service';
import type { Booking, NewBooking } from '@/services/booking.types';
import { answerList } from '@/services/service-answer';
import { isLostAnswer } from '@/utils/lost-answer';
import { instantOf, MINUTE_MS } from '@/utils/manila-clock';

/** When a booking was first sent whose answer never came. It outlives the screen: the next try may come from a new one. */
const unanswered = new Map<string, number>();

const LIST_SIZE = 50;

/** The booking that an unanswered call left behind, if it was carried out. */
async function findSent(sent: NewBooking, sentAt: number): Promise<string | null> {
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
      booking.status === 'payment_pending' &&
      booking.subcategoryId === sent.subcategoryId &&
      instantOf(booking.scheduledAt) === instantOf(sent.scheduledAt) &&
      age <= Date.now() - sentAt
    );
  });
  return found?.id ?? null;
}

/** Resolves to the booking's id. After a lost answer it looks for the booking before it creates another. */
export async function createFixedPriceBooking(booking: NewBooking): Promise<string> {
  const key = JSON.stringify(booking);
  const earlier = unanswered.get(key);
  const known = earlier === undefined ? null : await findSent(booking, earlier);
  const id = known ?? (await send(booking, key, earlier ?? Date.now()));
  unanswered.delete(key);
  return id;
}

async function send(booking: NewBooking, key: string, sentAt: number): Promise<string> {
  try {
    return (await createBooking(booking)).id;
  } catch (error) {
    if (!isLostAnswer(error)) throw error;
    unanswered.set(key, sentAt);
    const found = await findSent(booking, sentAt).catch(() => null);
    if (found === null) throw error;
    return found;
  }
}
