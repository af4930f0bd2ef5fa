import type { SukiMembership, SukiTier } from '@/services/account/suki.service';
import { platformConfig } from '@/services/config/platform-config';
import { formatPHP } from '@/utils/money';

const { sukiMinRedeemPoints: STEP, sukiPointsPerPeso: POINTS_PER_PESO } = platformConfig;

/** The way to the next tier: the first one in the service's order that still asks for more bookings. */
export function tierProgress({ totalBookings }: SukiMembership, tiers: readonly SukiTier[]) {
  const next = tiers.find(({ minBookings }) => minBookings > totalBookings);
  return next
    ? {
        next: next.name,
        remaining: next.minBookings - totalBookings,
        /** Counted from the first booking on, in percent. */
        share: Math.min((totalBookings / next.minBookings) * 100, 100),
      }
    : null;
}

export const canTryToRedeem = (text: string): boolean =>
  text.trim() !== '' && !(Number(text) < STEP);

/** Why so many points can't be turned into money; null when they can. */
export function whyNotRedeemed(points: number, balance: number): string | null {
  if (!(points >= STEP && points % STEP === 0)) return `Points must be a multiple of ${STEP}.`;
  return points > balance ? `You only have ${balance} points available.` : null;
}

export const REDEEM_HINT = `${POINTS_PER_PESO} points = ${formatPHP(100)} wallet credit (multiples of ${STEP})`;
