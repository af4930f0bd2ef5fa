/** Where a withdrawal goes that is typed in, and how that compares with the saved account. */
import { maskAccount, payoutMethodLabel, railForMethod } from '@/areas/earnings/payout-methods';
import {
  isSavedNumber,
  type SavedAccount,
  type TypedAccount,
} from '@/areas/earnings/typed-account';
import type { PayoutBank, PayoutMethod } from '@/services/payments/payout.types';

/** Without a method nothing is chosen yet. */
export type Destination = TypedAccount<PayoutMethod | null>;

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
