import { randomUUID } from 'node:crypto';

import type {
  DailyEarnings,
  EarningsSummary,
  Payout,
  PayoutMethod,
  PayoutPreference,
  WeeklyEarningsStatement,
} from '@/services/payments/payout.types';

import { type BookingRecord, isCancelled } from './bookings';
import { manilaDay, manilaDayOf } from './manila';
import { Refusal } from './routes';
import { enter, jobPayment, walletOf } from './wallet';
import type { World } from './world';

/** The rules as the client configuration has them. */
export const PAYOUT_RULES = {
  minimumWithdrawalAmount: 10_000,
  payouts: {
    transferFeePaidBy: 'service_provider',
    methods: {
      gcash: { enabled: true, transferFee: 1_000 },
      maya: { enabled: true, transferFee: 1_000 },
      bank_instapay: { enabled: true, transferFee: 1_500 },
      bank_pesonet: { enabled: true, transferFee: 0 },
    },
  },
} as const;

export const PAYOUT_BANKS = [
  { code: 'BPI', name: 'Bank of the Philippine Islands', logoKey: 'bpi' },
  { code: 'BDO', name: 'BDO Unibank', logoKey: 'bdo' },
  { code: 'METROBANK', name: 'Metrobank', logoKey: 'metrobank' },
  {
    code: 'LANDBANK',
    name: 'Land Bank of the Philippines',
    logoKey: 'landbank',
    rails: ['pesonet'],
  },
  {
    code: 'UNIONBANK',
    name: 'UnionBank of the Philippines',
    logoKey: 'unionbank',
    rails: ['instapay'],
  },
].map((bank) => ({ rails: ['instapay', 'pesonet'], ...bank }));

export interface PayoutRecord extends Payout {
  accountId: string;
}

/** All that a world keeps of payouts, beside what stands in the wallets. */
export class PayoutBooks {
  /** The latest first. */
  readonly payouts: PayoutRecord[] = [];
  /** By account. */
  readonly preferences = new Map<string, PayoutPreference>();
}

// What was earned, worked out from the wallet

interface Release {
  day: string;
  /** Of the job; 0 for the pay after a late cancellation. */
  price: number;
  net: number;
  isJob: boolean;
}

const releasesOf = (world: World, accountId: string): Release[] =>
  walletOf(world, accountId, 'provider')
    .entries.filter(({ type }) => type === 'escrow_release')
    .map(({ amount, bookingId, createdAt }) => {
      const booking = world.bookings.get(bookingId ?? '');
      const { totalAmount, refunded = 0 } = booking ?? {};
      const isJob = !booking || !isCancelled(booking);
      const price = totalAmount == null ? amount : totalAmount - refunded;
      return { day: manilaDayOf(createdAt), price: isJob ? price : 0, net: amount, isJob };
    });

const total = <Item>(items: readonly Item[], amountOf: (item: Item) => number) =>
  items.reduce((sum, item) => sum + amountOf(item), 0);

/** Done, and paid by the customer, who hasn't confirmed it yet. */
const isHeld = ({ status, escrowStatus }: BookingRecord) =>
  escrowStatus === 'held' && (status === 'completed_by_provider' || status === 'disputed');

export function earningsSummary(world: World, accountId: string): EarningsSummary {
  const held = [...world.bookings.values()].filter(
    (booking) => booking.providerUserId === accountId && isHeld(booking),
  );
  const month = manilaDay().slice(0, 7);
  const released = releasesOf(world, accountId).filter(({ day }) => day.startsWith(month));
  return {
    pendingEscrow: total(held, (booking) => jobPayment(booking).amount),
    pendingEscrowReviewCount: held.filter(({ status }) => status === 'disputed').length,
    earnedThisMonth: total(released, ({ net }) => net),
  };
}

/** Only the days on which something came in. */
export function dailyEarnings(world: World, accountId: string, days: number): DailyEarnings[] {
  const first = manilaDay(1 - days);
  const releases = releasesOf(world, accountId).filter(({ day }) => day >= first);
  return [...new Set(releases.map(({ day }) => day))].sort().map((period) => {
    const ofTheDay = releases.filter(({ day }) => day === period);
    const totalEarned = total(ofTheDay, ({ price }) => price);
    const netEarned = total(ofTheDay, ({ net }) => net);
    const compensation = total(ofTheDay, ({ isJob, net }) => (isJob ? 0 : net));
    return {
      period,
      totalEarned,
      totalCommission: totalEarned + compensation - netEarned,
      netEarned,
      compensation,
      jobCount: ofTheDay.filter(({ isJob }) => isJob).length,
    };
  });
}

/** From Monday to Sunday. Nobody pays in cash here. */
export function weeklyStatement(world: World, accountId: string): WeeklyEarningsStatement {
  const daysSinceMonday = (new Date(`${manilaDay()}T00:00:00Z`).getUTCDay() + 6) % 7;
  const weekStart = manilaDay(-daysSinceMonday);
  const releases = releasesOf(world, accountId).filter(
    ({ day, isJob }) => isJob && day >= weekStart,
  );
  const gross = total(releases, ({ price }) => price);
  const net = total(releases, (release) => release.net);
  return {
    weekStart,
    weekEnd: manilaDay(6 - daysSinceMonday),
    completedJobsCount: releases.length,
    inAppJobsCount: releases.length,
    cashJobsCount: 0,
    inAppGrossCentavos: gross,
    cashGrossCentavos: 0,
    totalGrossCentavos: gross,
    inAppFeeCentavos: gross - net,
    cashFeeCentavos: 0,
    totalFeeCentavos: gross - net,
    netEarningsCentavos: net,
    availableBalanceCentavos: walletOf(world, accountId, 'provider').available,
    cashFeeDebtCentavos: 0,
    creditLimitCentavos: 50_000,
    cashRequestsPaused: false,
  };
}

// Withdrawals

type Asked = {
  amount: number;
  method: PayoutMethod;
  destinationAccount: string;
  expectedTransferFee: number;
};

/** How a withdrawal goes on by itself, step by step. */
const NEXT_STATUS: Partial<Record<string, Payout['status']>> = {
  pending: 'approved',
  approved: 'processing',
  processing: 'completed',
};

/** Takes the money out of the balance and sends it on its way. There is one withdrawal at a time. */
export function withdraw(world: World, accountId: string, asked: Asked): PayoutRecord {
  const wallet = walletOf(world, accountId, 'provider');
  const { amount, method } = asked;
  const { minimumWithdrawalAmount, payouts } = PAYOUT_RULES;
  const { enabled, transferFee } = payouts.methods[method];
  if (wallet.pending > 0)
    throw new Refusal(409, 'payout_already_open', 'You already have a withdrawal in progress.');
  if (!enabled)
    throw new Refusal(409, 'payout_method_paused', 'This payout method is paused for now.');
  if (asked.expectedTransferFee !== transferFee)
    throw new Refusal(409, 'payout_fee_changed', 'The transfer fee has changed. Check it again.');
  if (amount < minimumWithdrawalAmount)
    throw new Refusal(422, 'payout_too_small', 'The smallest withdrawal is ₱100.00.');
  if (amount > wallet.available)
    throw new Refusal(409, 'payout_over_balance', 'That is more than your balance.');

  const payout: PayoutRecord = {
    id: randomUUID(),
    accountId,
    status: 'pending',
    method,
    destinationAccount: asked.destinationAccount,
    amount,
    transferFee,
    receivedAmount: amount - transferFee,
    createdAt: new Date().toISOString(),
  };
  world.payoutBooks.payouts.unshift(payout);
  wallet.pending += amount;
  enter(wallet, { type: 'withdrawal', amount: -amount, description: `Withdrawal via ${method}` });
  goOn(world, payout);
  return payout;
}

function goOn(world: World, payout: PayoutRecord): void {
  world.later(world.settings.jobStepMs, () => {
    const next = NEXT_STATUS[payout.status];
    if (!next) return;
    payout.status = next;
    if (next === 'processing') {
      const pesos = (payout.receivedAmount ?? 0) / 100;
      const body = `₱${pesos.toLocaleString('en-PH', { minimumFractionDigits: 2 })}.`;
      world.notify(payout.accountId, 'payout', 'Your money is on its way', body);
    }
    if (next !== 'completed') return goOn(world, payout);
    payout.completedAt = new Date().toISOString();
    payout.transferReference = `TR-${payout.id.slice(0, 8).toUpperCase()}`;
    walletOf(world, payout.accountId, 'provider').pending -= payout.amount;
  });
}

export const payoutsOf = ({ payoutBooks }: World, accountId: string): PayoutRecord[] =>
  payoutBooks.payouts.filter((payout) => payout.accountId === accountId);

/** What a Service Provider is told of a withdrawal. */
export const shownPayout = ({ accountId: _, ...payout }: PayoutRecord): Payout => payout;
