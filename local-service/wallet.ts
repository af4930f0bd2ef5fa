import { randomUUID } from 'node:crypto';

import { SEEDED_ACCOUNTS } from './accounts';
import { advance, type BookingRecord } from './bookings';
import { Refusal } from './routes';
import type { World } from './world';

const START_BALANCE = 500_000;
export const COMMISSION_BASIS_POINTS = 1200;

interface WalletEntry {
  id: string;
  type: string;
  /** Centavos; money in is positive. */
  amount: number;
  description: string;
  bookingId: string | null;
  serviceName: string | null;
  bookingCreatedAt: string | null;
  createdAt: string;
}

export interface Wallet {
  available: number;
  pending: number;
  entries: WalletEntry[];
}

export function walletOf(world: World, accountId: string): Wallet {
  const known = world.wallets.get(accountId);
  if (known) return known;
  const wallet: Wallet = { available: 0, pending: 0, entries: [] };
  world.wallets.set(accountId, wallet);
  const { customer, sharedTest } = SEEDED_ACCOUNTS;
  if (accountId === customer.id || accountId === sharedTest.id) {
    move(world, accountId, { type: 'topup', amount: START_BALANCE, description: 'Money added' });
  }
  return wallet;
}

export function move(
  world: World,
  accountId: string,
  entry: Pick<WalletEntry, 'type' | 'amount' | 'description'>,
  booking?: BookingRecord,
): void {
  const wallet = walletOf(world, accountId);
  wallet.available += entry.amount;
  wallet.entries.unshift({
    ...entry,
    id: randomUUID(),
    bookingId: booking?.id ?? null,
    serviceName: booking?.serviceName ?? null,
    bookingCreatedAt: booking?.createdAt ?? null,
    createdAt: new Date().toISOString(),
  });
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

/** Gives back what was paid when a paid booking is cancelled. */
export function refund(world: World, booking: BookingRecord): void {
  if (booking.escrowStatus !== 'held') return;
  booking.escrowStatus = 'refunded';
  const amount = booking.totalAmount ?? 0;
  move(
    world,
    booking.customerId,
    { type: 'refund', amount, description: 'Booking refund' },
    booking,
  );
}

/** The Service Provider gets what was held, less the commission. */
export function payOut(world: World, booking: BookingRecord): void {
  if (!booking.providerUserId) return;
  const commission = Math.round(((booking.totalAmount ?? 0) * COMMISSION_BASIS_POINTS) / 10_000);
  const amount = (booking.totalAmount ?? 0) - commission;
  const entry = { type: 'escrow_release', amount, description: 'Job payment' };
  move(world, booking.providerUserId, entry, booking);
}
