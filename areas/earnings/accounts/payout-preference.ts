/** How the account that is typed in compares with the saved one. */
import { accountDigits, maskAccount, payoutMethodLabel } from '@/areas/earnings/payout-methods';
import type { SavedAccount } from '@/areas/earnings/typed-account';
import type { PayoutAccount } from '@/services/payments/payout.types';

const isSamePlace = (account: PayoutAccount, saved: NonNullable<SavedAccount>): boolean =>
  saved.preferredMethod === account.preferredMethod &&
  accountDigits(saved.destinationAccount ?? '') === account.destinationAccount &&
  (account.bankCode === undefined || saved.bankCode === account.bankCode);

/** Whether the money would go elsewhere than to the account that is saved. */
export function isOtherAccount(account: PayoutAccount, saved: SavedAccount): boolean {
  if (!saved?.destinationAccount) return false;
  const name = saved.accountName?.trim();
  return !isSamePlace(account, saved) || Boolean(name && name !== (account.accountName ?? ''));
}

export const isSavedAs = (account: PayoutAccount, saved: SavedAccount): boolean =>
  saved?.frequency === 'manual' &&
  isSamePlace(account, saved) &&
  (saved.accountName?.trim() ?? '') === (account.accountName ?? '');

/** "Future withdrawals will be filled in with InstaPay, BPI ••••6789, Maria Santos. Check every detail before you save." */
export function changeQuestion(account: PayoutAccount, bankName: string | undefined): string {
  const { preferredMethod, destinationAccount, accountName } = account;
  const method = payoutMethodLabel(preferredMethod) + (bankName ? `, ${bankName}` : '');
  const place = `${method} ${maskAccount(destinationAccount)}`;
  const whole = accountName ? `${place}, ${accountName}` : place;
  return `Future withdrawals will be filled in with ${whole}. Check every detail before you save.`;
}
