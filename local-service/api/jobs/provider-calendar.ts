import { randomUUID } from 'node:crypto';
import { z } from 'zod';

import { shownBooking } from '../../bookings';
import { type Routes, removeFrom } from '../../routes';
import { selfOf } from '../provider-profile/provider-self';

const Day = z.object({
  dayOfWeek: z.number().int().min(0).max(6),
  isAvailable: z.boolean(),
  startTime: z.string(),
  endTime: z.string(),
});
const Override = z.object({
  overrideDate: z.string(),
  isAvailable: z.boolean(),
  startTime: z.string().optional(),
  endTime: z.string().optional(),
  reason: z.string().optional(),
});
/** When a Service Provider works. */
export const providerCalendarRoutes: Routes = {
  'GET /providers/me/availability/status': (call) => ({
    data: { isAvailable: selfOf(call).isAvailable },
  }),

  'POST /providers/me/availability': (call) => {
    const provider = selfOf(call);
    provider.isAvailable = call.read(z.object({ isAvailable: z.boolean() })).isAvailable;
    return { data: { isAvailable: provider.isAvailable } };
  },

  'GET /providers/me/schedule': (call) => ({ data: selfOf(call).schedule }),

  'PUT /providers/me/schedule': (call) => {
    const provider = selfOf(call);
    provider.schedule = call.read(z.object({ schedule: z.array(Day).length(7) })).schedule;
    return { data: provider.schedule };
  },

  'GET /providers/me/availability/overrides': (call) => {
    const { from = '', to = '9999' } = call.query;
    const { overrides } = selfOf(call);
    return {
      data: overrides.filter(({ overrideDate }) => overrideDate >= from && overrideDate <= to),
    };
  },

  'POST /providers/me/availability/overrides': (call) => {
    const override = { id: randomUUID(), ...call.read(Override) };
    selfOf(call).overrides.push(override);
    return { status: 201, data: override };
  },

  'DELETE /providers/me/availability/overrides/:id': (call) =>
    removeFrom(selfOf(call).overrides, call.params.id, 'Day'),

  'GET /providers/me/calendar': (call) => {
    const provider = selfOf(call);
    const { from = '', to = '' } = call.query;
    const [first, last] = [Date.parse(from), Date.parse(to)];
    const jobs = [...call.world.bookings.values()]
      .filter(({ providerId, scheduledAt }) => {
        const at = Date.parse(scheduledAt ?? '');
        return providerId === provider.id && at >= first && at <= last;
      })
      .sort((one, other) => (one.scheduledAt ?? '').localeCompare(other.scheduledAt ?? ''))
      .map((job) => shownBooking(call.world, job, provider.userId));
    return {
      data: {
        jobs: jobs.map(
          ({
            id,
            status,
            scheduledAt,
            serviceName,
            customerName,
            address,
            servicePrice,
            totalAmount,
          }) => ({
            id,
            status,
            scheduledAt,
            serviceName,
            customerName,
            address,
            servicePrice,
            totalAmount,
          }),
        ),
        overrides: provider.overrides.filter(
          ({ overrideDate }) =>
            overrideDate >= from.slice(0, 10) && overrideDate <= to.slice(0, 10),
        ),
      },
    };
  },
};
