import { randomUUID } from 'node:crypto';

import type { ReferralHistory } from '@/services/account/referral.service';
import type { SukiCustomer, SukiMembership, SukiTier } from '@/services/account/suki.service';

import type { BookingRecord } from './bookings';
import { idOf } from './ids';
import { Refusal } from './routes';
import { move } from './wallet';
import type { Account, World } from './world';

// Suki

export const SUKI_TIERS: SukiTier[] = [
  { name: 'new', minBookings: 0, discount: 0, pointsMultiplier: 1 },
  { name: 'regular', minBookings: 1, discount: 0, pointsMultiplier: 1 },
  { name: 'suki', minBookings: 3, discount: 5, pointsMultiplier: 1.5 },
  { name: 'super_suki', minBookings: 10, discount: 10, pointsMultiplier: 2 },
];
const POINTS_PER_PESO = 100;
const REDEEM_STEP = 500;

/** What has been finished between two people, and where it puts the customer. */
function standing(finished: readonly BookingRecord[]) {
  const tier = SUKI_TIERS.findLast(({ minBookings }) => finished.length >= minBookings);
  return {
    tier: tier?.name ?? '',
    discount: tier?.discount ?? 0,
    totalBookings: finished.length,
    totalSpent: finished.reduce((sum, { totalAmount }) => sum + (totalAmount ?? 0), 0),
    lastBookingAt: finished
      .map(({ completedAt }) => completedAt ?? '')
      .sort()
      .at(-1),
  };
}

const finishedJobs = (world: World) =>
  [...world.bookings.values()].filter(({ status }) =>
    ['confirmed', 'payout_ready', 'paid_out'].includes(status),
  );

const membershipId = (customerId: string, providerId: string) =>
  idOf('suki', customerId, providerId);

export function sukiMemberships(world: World, customerId: string): SukiMembership[] {
  const own = finishedJobs(world).filter((booking) => booking.customerId === customerId);
  return world.providers.flatMap((provider) => {
    const finished = own.filter(({ providerId }) => providerId === provider.id);
    if (finished.length === 0) return [];
    const id = membershipId(customerId, provider.id);
    const earned = standing(finished);
    return {
      ...earned,
      id,
      providerId: provider.id,
      providerName: provider.businessName ?? provider.personName,
      // A point for each peso spent.
      pointsBalance: Math.floor(earned.totalSpent / 100) - (world.sukiPointsSpent.get(id) ?? 0),
    };
  });
}

export function sukiCustomers(world: World, providerUserId: string): SukiCustomer[] {
  const own = finishedJobs(world).filter((booking) => booking.providerUserId === providerUserId);
  return [...new Set(own.map(({ customerId }) => customerId))].map((customerId) => {
    const finished = own.filter((booking) => booking.customerId === customerId);
    return {
      ...standing(finished),
      id: membershipId(customerId, finished[0]?.providerId ?? ''),
      customerId,
      customerName: finished[0]?.customerName ?? '',
    };
  });
}

/** What a customer's tier with a Service Provider takes off this price. */
export function sukiDiscountOn(
  world: World,
  { customerId, providerId, price }: { customerId: string; providerId: string; price: number },
): number {
  const membership = sukiMemberships(world, customerId).find(
    (one) => one.providerId === providerId,
  );
  return Math.round((price * (membership?.discount ?? 0)) / 100);
}

export function redeemSukiPoints(world: World, customerId: string, id: string, points: number) {
  const membership = sukiMemberships(world, customerId).find((one) => one.id === id);
  if (!membership) throw new Refusal(404, 'MEMBERSHIP_NOT_FOUND', 'This membership is not there.');
  if (points % REDEEM_STEP !== 0)
    throw new Refusal(400, 'BAD_POINTS', `Points must be a multiple of ${REDEEM_STEP}.`);
  if (points > membership.pointsBalance)
    throw new Refusal(409, 'NOT_ENOUGH_POINTS', 'You do not have so many points.');
  const amount = (points / POINTS_PER_PESO) * 100;
  world.sukiPointsSpent.set(id, (world.sukiPointsSpent.get(id) ?? 0) + points);
  move(world, customerId, { type: 'suki', amount, description: 'Suki points' });
  return { amountCredited: amount, remainingPoints: membership.pointsBalance - points };
}

// Referrals

export const REFERRAL_OFFER = {
  referrerRewardPhp: 100,
  refereeRewardPhp: 100,
  minCompletedBookingPhp: 500,
};
const REFERRER_BONUS = REFERRAL_OFFER.referrerRewardPhp * 100;
const REFEREE_BONUS = REFERRAL_OFFER.refereeRewardPhp * 100;

/** Somebody came with a friend's code. */
export interface ReferralUse {
  id: string;
  referrerId: string;
  refereeId: string;
  createdAt: string;
  /** The friend has had a first job, and the referrer the money for it. */
  isRewarded?: boolean;
}

/** "LIZA4F7A". Friends may have it: it stays, whatever the person is called later. */
export const referralCodeOf = (account: Account): string =>
  (account.referralCode ??=
    (account.firstName ?? 'FRIEND').replace(/\W/g, '').slice(0, 5).toUpperCase() +
    idOf('referral', account.id).slice(0, 4).toUpperCase());

export function referralHistory(world: World, referrerId: string): ReferralHistory {
  const redemptions = world.referralUses
    .filter((use) => use.referrerId === referrerId)
    .map(({ id, createdAt, isRewarded = false }) => ({
      id,
      createdAt,
      referrerCredited: isRewarded,
      referrerBonus: REFERRER_BONUS,
    }));
  const credited = redemptions.filter(({ referrerCredited }) => referrerCredited);
  return {
    summary: {
      totalReferrals: redemptions.length,
      totalEarned: credited.length * REFERRER_BONUS,
    },
    redemptions,
  };
}

export function takeReferralCode(world: World, referee: Account, code: string): void {
  const referrer = [...world.accounts.values()].find((one) => referralCodeOf(one) === code);
  if (!referrer) throw new Refusal(404, 'REFERRAL_NOT_FOUND', 'This referral code does not exist.');
  if (referrer.id === referee.id)
    throw new Refusal(409, 'OWN_REFERRAL_CODE', 'You can’t use your own referral code.');
  if (world.referralUses.some(({ refereeId }) => refereeId === referee.id))
    throw new Refusal(409, 'REFERRAL_USED', 'You have used a referral code already.');
  world.referralUses.unshift({
    id: randomUUID(),
    referrerId: referrer.id,
    refereeId: referee.id,
    createdAt: new Date().toISOString(),
  });
  move(world, referee.id, {
    type: 'referral',
    amount: REFEREE_BONUS,
    description: 'Referral bonus',
  });
}

/** Pays whoever brought this customer, once the first job is confirmed that is large enough. */
export function rewardReferrer(world: World, { customerId, totalAmount }: BookingRecord): void {
  const use = world.referralUses.find(({ refereeId }) => refereeId === customerId);
  const isEnough = (totalAmount ?? 0) >= REFERRAL_OFFER.minCompletedBookingPhp * 100;
  if (!use || use.isRewarded || !isEnough) return;
  use.isRewarded = true;
  move(world, use.referrerId, {
    type: 'referral',
    amount: REFERRER_BONUS,
    description: 'Referral bonus',
  });
}

export const referralBonuses = { refereeBonus: REFEREE_BONUS, referrerBonus: REFERRER_BONUS };
