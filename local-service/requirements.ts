/*
 * Checks an account against a fixed list of details for each step, such as paying or applying;
 * `missingFor` works out the gaps, and `needProfile` turns them into a 422 that carries them in
 * `missing`.
 */
import { Refusal } from './routes';
import type { Account } from './world';

type Requirement =
  | 'first_name'
  | 'last_name'
  | 'confirmed_contact'
  | 'confirmed_mobile'
  | 'house_street'
  | 'password';
type Moment = 'send' | 'accept' | 'pay' | 'apply' | 'payout';

const WANTED: Record<Moment, Requirement[]> = {
  send: ['confirmed_contact'],
  accept: ['first_name', 'last_name', 'confirmed_mobile', 'house_street'],
  pay: ['first_name', 'last_name', 'confirmed_mobile', 'house_street'],
  apply: ['first_name', 'last_name', 'confirmed_mobile'],
  payout: ['password'],
};
const HOUSE_STREET_MIN_CHARS = 5;

/** What the account still lacks for a step. `address` is the street line of the booking that the step is about. */
export function missingFor(
  account: Account,
  moment: Moment,
  address?: string | null,
): Requirement[] {
  // Leaving `address` out counts as having a street, while null or a text under 5 characters after
  // trimming counts as lacking one: ' 12 A ' is trimmed to 4 characters and fails.
  const has: Record<Requirement, boolean> = {
    first_name: Boolean(account.firstName),
    last_name: Boolean(account.lastName),
    confirmed_contact: account.phoneConfirmed || account.emailConfirmed,
    confirmed_mobile: account.phoneConfirmed,
    house_street: address === undefined || (address?.trim().length ?? 0) >= HOUSE_STREET_MIN_CHARS,
    password: account.password !== null,
  };
  return WANTED[moment].filter((requirement) => !has[requirement]);
}

export function needProfile(account: Account, moment: Moment, address?: string | null): void {
  const missing = missingFor(account, moment, address);
  if (missing.length === 0) return;
  throw new Refusal(422, 'PROFILE_INCOMPLETE', 'Add your missing details first.', { missing });
}
