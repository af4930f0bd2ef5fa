import { z } from 'zod';

import type { RecurringSchedule } from '@/services/repeats/repeats.types';

import { findService } from '../catalogue';
import {
  cancel,
  pause,
  planOf,
  plansOf,
  resume,
  skip,
  startPlan,
  visitPrice,
  type PlanRecord,
} from '../repeats';
import { type Call, notFound, paged, Refusal, type Routes } from '../routes';

const NewPlan = z.object({
  categoryId: z.string(),
  subcategoryId: z.string(),
  providerId: z.string().optional(),
  originalBookingId: z.string(),
  frequency: z.enum(['weekly', 'bi_weekly', 'monthly']),
  preferredDay: z.number().int().min(0).max(6),
  preferredTime: z.string().regex(/^([01]\d|2[0-3]):[0-5]\d$/),
  address: z.string(),
  barangay: z.string(),
  city: z.string(),
  province: z.string(),
  latitude: z.number().optional(),
  longitude: z.number().optional(),
});

const shown = ({ customerId: _, visits: __, ...record }: PlanRecord) => record;
const planFor = (call: Call) => planOf(call.world, call.account(), call.params.id);

function changed(call: Call, change: (record: PlanRecord) => void) {
  const record = planFor(call);
  change(record);
  return { data: shown(record) };
}

/** Repeat bookings. */
export const repeatRoutes: Routes = {
  'GET /recurring': (call) => paged(plansOf(call.world, call.account()).map(shown), call),

  'GET /recurring/preview/:serviceId': (call) => {
    call.account();
    return { data: visitPrice(findService(call.world.catalogue, call.params.serviceId)) };
  },

  'POST /recurring': (call) => {
    const { originalBookingId, frequency, preferredDay, preferredTime } = call.read(NewPlan);
    const booking = call.world.bookings.get(originalBookingId);
    if (booking?.customerId !== call.account().id) throw notFound('Booking');
    if (booking.bookingType !== 'fixed_price')
      throw new Refusal(422, 'NOT_REPEATABLE', 'Only fixed-price bookings can repeat.');
    const schedule: RecurringSchedule = { frequency, preferredDay, preferredTime };
    return { status: 201, data: shown(startPlan(call.world, { booking, schedule })) };
  },

  'GET /recurring/:id': (call) => ({ data: shown(planFor(call)) }),

  'GET /recurring/:id/instances': (call) => paged(planFor(call).visits, call),

  'POST /recurring/:id/pause': (call) => changed(call, pause),
  'POST /recurring/:id/resume': (call) => changed(call, resume),

  'POST /recurring/:id/cancel': (call) => {
    call.read(z.object({ reason: z.string().min(1).max(500) }));
    return changed(call, cancel);
  },

  'POST /recurring/:id/skip': (call) => {
    const { skipDate } = call.read(z.object({ skipDate: z.string() }));
    return changed(call, (record) => skip(record, skipDate));
  },
};
