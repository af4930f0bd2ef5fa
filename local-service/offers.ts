import { randomUUID } from 'node:crypto';

import type { JobOffer } from '@/services/bookings/job-offer.service';

import { type BookingRecord, giveTo, tellBoth } from './bookings';
import type { ProviderRecord } from './providers';
import { matchingProviders } from './quotes';
import { COMMISSION_BASIS_POINTS, told } from './wallet';
import type { World } from './world';

const ANSWER_MS = 45_000;

export interface OfferRecord {
  id: string;
  bookingId: string;
  providerId: string;
  /** Declined ones end at once. */
  endsAt: number;
}

/** A made-up Service Provider takes whatever comes; the others are asked while their app is open. */
export const isAskedFirst = (world: World, { isMadeUp, userId }: ProviderRecord): boolean =>
  !isMadeUp && world.isOnline(userId);

/** Finds somebody for a paid job that nobody has yet: one after the other is asked. */
export function offerOn(world: World, booking: BookingRecord): void {
  const offers = world.offers.filter(({ bookingId }) => bookingId === booking.id);
  if (offers.some(({ endsAt }) => endsAt > Date.now())) return;
  const next = matchingProviders(world, booking).find(
    (provider) =>
      !offers.some(({ providerId }) => providerId === provider.id) &&
      (provider.isMadeUp || world.isOnline(provider.userId)),
  );
  if (!next) return;
  if (next.isMadeUp) takeJob(world, booking, next);
  else offer(world, booking, next);
}

function offer(world: World, booking: BookingRecord, provider: ProviderRecord): void {
  const id = randomUUID();
  const endsAt = Date.now() + ANSWER_MS;
  world.offers.push({ id, bookingId: booking.id, providerId: provider.id, endsAt });
  const amount = booking.totalAmount ?? 0;
  world.emit(provider.userId, 'new:job', {
    bookingId: booking.id,
    offerId: id,
    city: booking.city ?? '',
    amount,
    estimatedTakeHome: amount - Math.round((amount * COMMISSION_BASIS_POINTS) / 10_000),
    serviceName: booking.serviceName,
    title: 'New job available',
  } satisfies JobOffer);
}

export function takeJob(world: World, booking: BookingRecord, provider: ProviderRecord): void {
  giveTo(booking, provider);
  booking.steppedAt = Date.now();
  tellBoth(world, booking);
  told(world, booking);
}
