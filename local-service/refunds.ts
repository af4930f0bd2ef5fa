import type { BookingStatus } from '@/services/bookings/booking.types';
import type { LegalValues } from '@/services/legal/legal-values.service';

import type { BookingRecord } from './bookings';
import { HOUR_MS } from './manila';

/** Percent of the price that a customer gets back who cancels, as the terms name them. */
export const REFUNDS: LegalValues['refunds'] = {
  over24h: 100,
  twoTo24h: 100,
  oneTo2h: 90,
  thirtyMinTo1h: 80,
  under30min: 70,
  providerArrived: 50,
  customerNoShow: 0,
};

export const REFUND_WORDS = `Cancelling is free until 2 hours before the visit. Later you get back ${REFUNDS.oneTo2h}% of the price, in the last hour ${REFUNDS.thirtyMinTo1h}%, from half an hour before on ${REFUNDS.under30min}%, and ${REFUNDS.providerArrived}% once the Service Provider has arrived. A visit "as soon as possible" is free to cancel until the Service Provider is on the way.`;

/** `status`: how far the job was when the customer cancelled it. */
export function refundShare(
  { providerId, scheduledAt, scheduledWindow }: BookingRecord,
  status: BookingStatus,
): number {
  if (!providerId) return 100;
  if (status === 'provider_arrived') return REFUNDS.providerArrived;
  // Where no hour was agreed on, nobody cancels too late for it.
  if (scheduledWindow === 'asap' && status !== 'provider_en_route') return REFUNDS.over24h;
  const hoursLeft = (Date.parse(scheduledAt ?? '') - Date.now()) / HOUR_MS;
  if (hoursLeft < 0.5) return REFUNDS.under30min;
  if (hoursLeft < 1) return REFUNDS.thirtyMinTo1h;
  if (hoursLeft < 2) return REFUNDS.oneTo2h;
  return hoursLeft < 24 ? REFUNDS.twoTo24h : REFUNDS.over24h;
}
