import { z } from 'zod';

import type { CategoryInsight } from '@/services/provider/provider-tools.types';

import { type BookingRecord, isPaid } from '../bookings';
import {
  dailyEarnings,
  earningsSummary,
  PAYOUT_BANKS,
  payoutsOf,
  shownPayout,
  weeklyStatement,
  withdraw,
} from '../payouts';
import { paged, type Routes } from '../routes';
import { refuseTypedAccounts, withdrawToActive } from './payout-accounts';
import { selfOf } from './provider-profile/provider-self';

const Method = z.enum(['gcash', 'maya', 'bank_instapay', 'bank_pesonet']);
const Digits = z.string().regex(/^\d{8,16}$/);

const groupsOf = <Item>(items: readonly Item[], keyOf: (item: Item) => string): Item[][] => {
  const groups = new Map<string, Item[]>();
  for (const item of items) groups.set(keyOf(item), [...(groups.get(keyOf(item)) ?? []), item]);
  return [...groups.values()];
};

/** What a Service Provider earned, and how the money leaves the wallet. */
export const payoutRoutes: Routes = {
  'GET /providers/me/earnings/summary': (call) => ({
    data: earningsSummary(call.world, selfOf(call).userId),
  }),

  'GET /providers/me/earnings/trends': (call) => ({
    data: dailyEarnings(call.world, selfOf(call).userId, Number(call.query.days ?? 7)),
  }),

  'GET /wallet/weekly-statement': (call) => ({
    data: weeklyStatement(call.world, selfOf(call).userId),
  }),

  'GET /providers/me/insights': (call) => {
    const provider = selfOf(call);
    const jobs = [...call.world.bookings.values()].filter(
      (booking) => booking.providerId === provider.id && isPaid(booking),
    );
    const isFinished = ({ confirmedAt }: BookingRecord) => Boolean(confirmedAt);
    const data = groupsOf(jobs, ({ categoryId }) => categoryId ?? '').map(
      (group): CategoryInsight => {
        const finished = group.filter(isFinished);
        const ratings = provider.reviews
          .filter(({ bookingId }) => group.some(({ id }) => id === bookingId))
          .map(({ rating }) => rating);
        return {
          categoryId: group[0]?.categoryId ?? null,
          categoryName: group[0]?.categoryName ?? 'Other jobs',
          jobCount: group.length,
          completedCount: finished.length,
          avgRating: ratings.length
            ? ratings.reduce((sum, rating) => sum + rating, 0) / ratings.length
            : null,
          completedValue: finished.reduce((sum, { totalAmount }) => sum + (totalAmount ?? 0), 0),
        };
      },
    );
    return { data };
  },

  'GET /wallet/payouts': (call) =>
    paged(payoutsOf(call.world, selfOf(call).userId).map(shownPayout), call),

  'GET /wallet/payout-preferences': (call) => ({
    data: call.world.payoutBooks.preferences.get(selfOf(call).userId) ?? null,
  }),

  'PUT /wallet/payout-preferences': (call) => {
    refuseTypedAccounts(call);
    const preference = call.read(
      z.strictObject({
        frequency: z.literal('manual'),
        preferredMethod: Method,
        destinationAccount: Digits,
        accountName: z.string().max(120).optional(),
        bankCode: z.string().optional(),
      }),
    );
    call.world.payoutBooks.preferences.set(selfOf(call).userId, preference);
    return { data: preference };
  },

  'GET /wallet/payout-banks': (call) => {
    call.account();
    return { data: PAYOUT_BANKS };
  },

  'POST /wallet/withdraw': (call) => {
    if (call.world.settings.payoutSafety) return withdrawToActive(call);
    const asked = call.read(
      z.strictObject({
        amount: z.number().int().positive(),
        method: Method,
        destinationAccount: Digits,
        accountName: z.string().min(1).max(120).optional(),
        bankCode: z.string().optional(),
        expectedTransferFee: z.number().int().min(0),
      }),
    );
    return { status: 201, data: shownPayout(withdraw(call.world, selfOf(call).userId, asked)) };
  },
};
