import { randomUUID } from 'node:crypto';

import { SEEDED_ACCOUNTS } from './accounts';
import { advance, type BookingRecord } from './bookings';
import { Refusal } from './routes';
import type { World } from './world';

const START_BALANCE = 500_000;
export const COMMISSION_BASIS_POINTS = 1200;

/** What people call an entry. The Service Provider's have names that the app gives them. */
const KINDS: Readonly<Record<string, string>> = {
  topup: 'top_up',
  payment: 'payment',
  refund: 'refund',
  tip: 'tip',
  referral: 'referral',
  suki: 'suki',
};

interface WalletEntry {
  id: string;
  type: string;
  kind: string | null;
  /** Centavos; money in is positive. */
  amount: number;
  description: string;
  bookingId: string | null;
  serviceName: string | null;
  bookingCreatedAt: string | null;
  createdAt: string;
}

type Movement = Pick<WalletEntry, 'type' | 'amount' | 'description'> & { kind?: string };

export interface Wallet {
  available: number;
  pending: number;
  entries: WalletEntry[];
}

/** Somebody who books and works has two wallets. */
export function walletOf(
  world: World,
  accountId: string,
  type: 'customer' | 'provider' = 'customer',
): Wallet {
  const key = type === 'provider' ? `provider ${accountId}` : accountId;
  const known = world.wallets.get(key);
  if (known) return known;
  const wallet: Wallet = { available: 0, pending: 0, entries: [] };
  world.wallets.set(key, wallet);
  const { customer, sharedTest } = SEEDED_ACCOUNTS;
  if (key === customer.id || key === sharedTest.id) {
    move(world, accountId, { type: 'topup', amount: START_BALANCE, description: 'Money added' });
  }
  return wallet;
}

const entryOf = (
  movement: Movement,
  booking: BookingRecord | undefined,
  createdAt: string,
): WalletEntry => ({
  kind: KINDS[movement.type] ?? null,
  ...movement,
  id: randomUUID(),
  bookingId: booking?.id ?? null,
  serviceName: booking?.serviceName ?? null,
  bookingCreatedAt: booking?.createdAt ?? null,
  createdAt,
});

export function move(
  world: World,
  accountId: string,
  movement: Movement,
  booking?: BookingRecord,
): void {
  const isEarned = booking !== undefined && booking.customerId !== accountId;
  enter(walletOf(world, accountId, isEarned ? 'provider' : 'customer'), movement, booking);
}

/** Puts a movement into the books of the wallet that is given. */
export function enter(wallet: Wallet, movement: Movement, booking?: BookingRecord): void {
  wallet.available += movement.amount;
  wallet.entries.unshift(entryOf(movement, booking, new Date().toISOString()));
}

/** What a customer paid before; each time money was added for it. The Service Providers have theirs. */
export function seedPayments(world: World, bookings: readonly BookingRecord[]): void {
  for (const booking of bookings) {
    if (booking.providerUserId && booking.confirmedAt) {
      const earned = walletOf(world, booking.providerUserId, 'provider');
      earned.available += jobPayment(booking).amount;
      earned.entries.push(entryOf(jobPayment(booking), booking, booking.confirmedAt));
    }
    const amount = booking.totalAmount ?? 0;
    walletOf(world, booking.customerId).entries.push(
      entryOf(
        { type: 'payment', amount: -amount, description: 'Booking payment' },
        booking,
        booking.createdAt,
      ),
      entryOf({ type: 'topup', amount, description: 'Money added' }, undefined, booking.createdAt),
    );
  }
}

/** Takes the total out of the customer's wallet; the service holds it until the job is confirmed. */
export function payFromWallet(world: World, booking: BookingRecord): void {
  const total = booking.totalAmount ?? 0;
  if (walletOf(world, booking.customerId).available < total) {
    throw new Refusal(409, 'WALLET_INSUFFICIENT', 'Your wallet does not cover this booking.');
  }
  advance(world, booking, 'paid');
  booking.paymentMethod = 'wallet';
  booking.paymentIntentId = randomUUID();
  move(
    world,
    booking.customerId,
    { type: 'payment', amount: -total, description: 'Booking payment' },
    booking,
  );
  told(world, booking);
}

/** Tells the Service Provider that the job is theirs. */
export function told(world: World, booking: BookingRecord): void {
  if (!booking.providerUserId) return;
  const body = `${booking.serviceName} for ${booking.customerName}.`;
  world.notify(booking.providerUserId, 'customer_paid', 'The customer paid', body, {
    bookingId: booking.id,
  });
}

/** Gives the customer this much of what was held, and tells how much is left of it. */
function giveBack(
  world: World,
  booking: BookingRecord,
  { amount, description }: Pick<Movement, 'amount' | 'description'>,
): number {
  const price = booking.totalAmount ?? 0;
  booking.refunded = amount;
  if (amount > 0) move(world, booking.customerId, { type: 'refund', amount, description }, booking);
  if (amount === 0) booking.escrowStatus = 'released';
  else booking.escrowStatus = amount === price ? 'refunded' : 'partially_refunded';
  return price - amount;
}

/** Gives back a share, in percent, of what was paid for a cancelled booking. The Service Provider gets the rest. */
export function refund(world: World, booking: BookingRecord, share: number): void {
  if (booking.escrowStatus !== 'held') return;
  const amount = Math.round(((booking.totalAmount ?? 0) * share) / 100);
  const rest = giveBack(world, booking, { amount, description: 'Booking refund' });
  const pay = { type: 'escrow_release', amount: rest, description: 'Cancellation pay' };
  if (rest > 0 && booking.providerUserId) move(world, booking.providerUserId, pay, booking);
}

/** What the Service Provider gets of a job's price, less the commission. */
export function jobPayment({ totalAmount }: BookingRecord) {
  const price = totalAmount ?? 0;
  const commission = Math.round((price * COMMISSION_BASIS_POINTS) / 10_000);
  return { type: 'escrow_release', amount: price - commission, description: 'Job payment' };
}

/** The Service Provider gets what was held. */
export function payOut(world: World, booking: BookingRecord): void {
  if (booking.providerUserId) move(world, booking.providerUserId, jobPayment(booking), booking);
}

/** Shares out what was held for a disputed job: what the customer gets back, and the rest as the job's price. */
export function settleDispute(world: World, booking: BookingRecord, refundAmount: number): void {
  const amount = Math.min(refundAmount, booking.totalAmount ?? 0);
  const totalAmount = giveBack(world, booking, { amount, description: 'Dispute refund' });
  const rest = jobPayment({ ...booking, totalAmount });
  if (rest.amount > 0 && booking.providerUserId) move(world, booking.providerUserId, rest, booking);
}
