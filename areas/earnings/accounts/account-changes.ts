/** The presses that change where a Service Provider is paid. Each says only what the service's own records bear out. */
import { accountDigits } from '@/areas/earnings/payout-methods';
import { closePress, sendOrFind } from '@/services/http/send-or-find';
import {
  addPayoutDestination,
  cancelPayoutChange,
  getPayoutDestinations,
  lastFour,
  lockPayouts,
  verifyPayoutCode,
  type AddedDestination,
  type CheckedDestination,
  type LockTarget,
  type NewPayoutAccount,
  type PayoutDestination,
  type PayoutDestinationsState,
} from '@/services/payments/payout-destinations.service';
import { uuidV4 } from '@/utils/uuid-v4';

// A new account

/** Gives the same details the same key, so that the service can tell a further try from a second account. */
export function makeKeeperOfKeys() {
  let kept = { signature: '', key: '' };
  return {
    keyFor({ method, accountNumber, accountName, bankCode }: NewPayoutAccount): string {
      const signature = JSON.stringify([method, accountNumber, accountName, bankCode]);
      if (signature !== kept.signature) kept = { signature, key: uuidV4() };
      return kept.key;
    },
    /** The service has dealt with them: whoever sends them again means it. */
    forget() {
      kept = { signature: '', key: '' };
    },
  };
}

const plain = (name: string) => name.trim().replace(/\s+/g, ' ').toLowerCase();

/** What the service shows of an account that was sent: never its whole number. */
const isSame = (details: NewPayoutAccount, held: PayoutDestination): boolean =>
  held.method === details.method &&
  held.last4 === lastFour(details.accountNumber) &&
  (details.bankCode === undefined || held.bankCode === details.bankCode) &&
  plain(held.accountName) === plain(details.accountName);

/** The service's answer, or the account as it turned out to be held after a failure. */
export const addAccount = (
  details: NewPayoutAccount,
  key: string,
): Promise<AddedDestination | PayoutDestination> =>
  sendOrFind({
    what: `payout account ${details.method} ${lastFour(details.accountNumber)} ${plain(details.accountName)}`,
    send: () => addPayoutDestination(details, key),
    find: async () => {
      const { active, openChange } = await getPayoutDestinations();
      return [openChange, active].find((held) => held && isSame(details, held)) ?? null;
    },
  });

export const detailsOf = (
  { method, account, name }: { method: NewPayoutAccount['method']; account: string; name: string },
  bankCode: string | undefined,
): NewPayoutAccount => ({
  method,
  accountNumber: accountDigits(account),
  accountName: name.trim(),
  ...(bankCode ? { bankCode } : {}),
});

// What happens to an account that is there. None of this does harm when it arrives twice, so a new try needs no look first.

type AccountPress<Sent, Seen> = {
  what: string;
  send: () => Promise<Sent>;
  /** Whether the accounts show it done. */
  see: (accounts: PayoutDestinationsState) => Seen | null | false;
};

async function sendOrSee<Sent, Seen>({ what, send, see }: AccountPress<Sent, Seen>) {
  const find = async () => {
    const accounts = await getPayoutDestinations().catch(() => null);
    return accounts && see(accounts);
  };
  try {
    return await sendOrFind({ what, send, find });
  } finally {
    closePress(what);
  }
}

const inUse = ({ active, openChange }: PayoutDestinationsState, id: string | undefined) =>
  [active, openChange].find((account) => account?.id === id && id !== undefined) ?? null;

export const checkCode = (id: string, code: string): Promise<CheckedDestination> =>
  sendOrSee({
    what: `payout code ${id}`,
    send: () => verifyPayoutCode(id, code),
    see(accounts) {
      const account = inUse(accounts, id);
      return account?.status === 'pending_code' ? null : account;
    },
  });

export const cancelChange = (id: string): Promise<unknown> =>
  sendOrSee({
    what: `cancel payout account ${id}`,
    send: () => cancelPayoutChange(id),
    see: (accounts) => !inUse(accounts, id),
  });

/** `wasLocked`: a lock from before says nothing about this press. */
export const stopPayouts = (target: LockTarget, wasLocked: boolean): Promise<unknown> =>
  sendOrSee({
    what: 'stop payouts',
    send: () => lockPayouts(target),
    see(accounts) {
      const { destinationId } = target;
      const isAccountStopped = Boolean(destinationId) && !inUse(accounts, destinationId);
      return accounts.payoutsLocked && (!wasLocked || isAccountStopped);
    },
  });
