/** A payout account as somebody types it in, for a withdrawal or to be saved. */
import { accountDigits, accountKindChanged, isPayoutMethod } from '@/areas/earnings/payout-methods';
import type { PayoutMethod, PayoutPreference } from '@/services/payments/payout.types';
import { visibleName } from '@/utils/visible-name';

export interface TypedAccount<Method = PayoutMethod> {
  method: Method;
  account: string;
  name: string;
  bankCode: string | null;
}

export type SavedAccount = PayoutPreference | null | undefined;

type Typed = TypedAccount<PayoutMethod | null>;

/** The saved account as a form begins with it; `usual` is chosen where none is saved. */
export const typedFrom = <Usual>(
  saved: SavedAccount,
  usual: Usual,
): TypedAccount<PayoutMethod | Usual> => ({
  method: isPayoutMethod(saved?.preferredMethod) ? saved.preferredMethod : usual,
  account: saved?.destinationAccount ?? '',
  name: saved?.accountName ?? '',
  bankCode: saved?.bankCode ?? null,
});

/** The number of an e-wallet is none of a bank account. */
export const withMethod = (typed: Typed, method: PayoutMethod): TypedAccount => ({
  ...typed,
  method,
  account: accountKindChanged(typed.method, method) ? '' : typed.account,
});

export const isSavedNumber = ({ method, account }: Typed, saved: SavedAccount): boolean =>
  Boolean(saved?.destinationAccount) &&
  saved?.preferredMethod === method &&
  accountDigits(saved?.destinationAccount ?? '') === accountDigits(account);

/** An account that was saved without a name goes without one. */
export function hasName(typed: Typed, saved: SavedAccount): boolean {
  const name = visibleName(typed.name);
  if (name.length >= 2) return true;
  return name === '' && saved?.accountName == null && isSavedNumber(typed, saved);
}
