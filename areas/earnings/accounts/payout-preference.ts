/** How the account that is typed in compares with the saved one. */
import { EMPTY_ACCOUNT, type TypedAccount } from '@/areas/earnings/accounts/useAccountForm';
import {
  accountDigits,
  isPayoutMethod,
  maskAccount,
  payoutMethodLabel,
} from '@/areas/earnings/payout-methods';
import type { PayoutAccount, PayoutPreference } from '@/services/payments/payout.types';

type Saved = PayoutPreference | null | undefined;

export const typedFrom = (saved: Saved): TypedAccount => ({
  method: isPayoutMethod(saved?.preferredMethod) ? saved.preferredMethod : EMPTY_ACCOUNT.method,
  account: saved?.destinationAccount ?? '',
  name: saved?.accountName ?? '',
  bankCode: saved?.bankCode ?? null,
});

const isSamePlace = (account: PayoutAccount, saved: NonNullable<Saved>): boolean =>
  saved.preferredMethod === account.preferredMethod &&
  accountDigits(saved.destinationAccount ?? '') === account.destinationAccount &&
  (account.bankCode === undefined || saved.bankCode === account.bankCode);

/** Whether the money would go elsewhere than to the account that is saved. */
export function isOtherAccount(account: PayoutAccount, saved: Saved): boolean {
  if (!saved?.destinationAccount) return false;
  const name = saved.accountName?.trim();
  return !isSamePlace(account, saved) || Boolean(name && name !== (account.accountName ?? ''));
}

export const isSavedAs = (account: PayoutAccount, saved: Saved): boolean =>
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
