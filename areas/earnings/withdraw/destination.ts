/** Where a withdrawal goes that is typed in, and how that compares with the saved account. */
import {
  accountDigits,
  accountKindChanged,
  isPayoutMethod,
  maskAccount,
  payoutMethodLabel,
  railForMethod,
} from '@/areas/earnings/payout-methods';
import type { PayoutBank, PayoutMethod, PayoutPreference } from '@/services/payments/payout.types';

export interface Destination {
  method: PayoutMethod | null;
  account: string;
  name: string;
  bankCode: string | null;
}

export const NOWHERE: Destination = { method: null, account: '', name: '', bankCode: null };

export type SavedAccount = PayoutPreference | null | undefined;

/** What somebody who has begun to type has typed stays. */
export const filledIn = (typed: Destination, saved: SavedAccount): Destination =>
  typed.method || typed.account || !saved
    ? typed
    : {
        method: isPayoutMethod(saved.preferredMethod) ? saved.preferredMethod : null,
        account: saved.destinationAccount ?? '',
        name: saved.accountName ?? '',
        bankCode: saved.bankCode ?? null,
      };

/** The number of an e-wallet is none of a bank account. */
export const withMethod = (destination: Destination, method: PayoutMethod): Destination => ({
  ...destination,
  method,
  account: accountKindChanged(destination.method, method) ? '' : destination.account,
});

/** The banks that the chosen method reaches. */
export function banksFor(method: PayoutMethod | null, banks: readonly PayoutBank[]): PayoutBank[] {
  const rail = railForMethod(method);
  return rail ? banks.filter(({ rails }) => rails.includes(rail)) : [];
}

const isSavedNumber = ({ method, account }: Destination, saved: SavedAccount): boolean =>
  Boolean(saved?.destinationAccount) &&
  saved?.preferredMethod === method &&
  accountDigits(saved?.destinationAccount ?? '') === accountDigits(account);

/** An account that was saved without a name goes without one. */
export function hasName(destination: Destination, saved: SavedAccount): boolean {
  const name = destination.name.trim();
  if (name.length >= 2) return true;
  return name === '' && saved?.accountName == null && isSavedNumber(destination, saved);
}

/** Whether the money would go somewhere else than usual. */
export function isNewAccount(destination: Destination, saved: SavedAccount): boolean {
  if (!saved?.destinationAccount) return false;
  const isOtherBank =
    railForMethod(destination.method) !== null &&
    Boolean(saved.bankCode) &&
    saved.bankCode !== destination.bankCode;
  const savedName = saved.accountName?.trim() ?? '';
  const isOtherName = savedName !== '' && savedName !== destination.name.trim();
  return !isSavedNumber(destination, saved) || isOtherBank || isOtherName;
}

/** "To InstaPay BPI ••••6789, Maria Santos" */
export function destinationWords(
  { method, account, name }: Destination,
  bank: PayoutBank | undefined,
): string {
  const place = [payoutMethodLabel(method), bank?.name, maskAccount(account)];
  return [`To ${place.filter(Boolean).join(' ')}`, name.trim()].filter(Boolean).join(', ');
}
