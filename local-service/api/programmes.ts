import { z } from 'zod';

import {
  redeemSukiPoints,
  referralBonuses,
  referralCodeOf,
  referralHistory,
  SUKI_TIERS,
  sukiCustomers,
  sukiMemberships,
  takeReferralCode,
} from '../programmes';
import { pageOf, type Routes } from '../routes';

export const programmeRoutes: Routes = {
  'GET /suki/memberships': (call) => {
    const { items, meta } = pageOf(sukiMemberships(call.world, call.account().id), call.query);
    return { data: items, meta };
  },

  'GET /suki/tiers': () => ({ data: SUKI_TIERS }),

  'POST /suki/redeem': (call) => {
    const { id } = call.account();
    const { membershipId, points } = call.read(
      z.object({ membershipId: z.string(), points: z.number().int().positive() }),
    );
    return { data: redeemSukiPoints(call.world, id, membershipId, points) };
  },

  'GET /suki/provider-customers': (call) => {
    const { items, meta } = pageOf(sukiCustomers(call.world, call.account().id), call.query);
    return { data: items, meta };
  },

  'GET /referrals/my-code': (call) => ({
    data: { code: referralCodeOf(call.account()), ...referralBonuses },
  }),

  'GET /referrals/my-referrals': (call) => ({
    data: referralHistory(call.world, call.account().id),
  }),

  'POST /referrals/redeem': (call) => {
    const account = call.account();
    const { code } = call.read(z.object({ code: z.string().min(1) }));
    takeReferralCode(call.world, account, code);
    return { data: { redeemed: true } };
  },
};
