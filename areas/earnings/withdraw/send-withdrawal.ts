/**
 * A withdrawal is sent once, however its answers fare. What proves it is the service's own list: a withdrawal that is newer
 * than the latest one before the press, and whose money hasn't come back.
 */
import { payoutMoneyReturned } from '@/areas/earnings/payout-methods';
import { closePress, heldBefore, openPresses, sendOrFind } from '@/services/http/send-or-find';
import { cancelOwnPayout } from '@/services/payments/payout-destinations.service';
import { getPayoutsPage, type Payout } from '@/services/payments/wallet.service';

/** The same for any amount and account: who tries once more with another amount still wants one withdrawal. */
const PRESS = 'withdrawal after ';

/** By the service's clock. */
async function latestMoment(): Promise<string> {
  const { items } = await getPayoutsPage(1);
  const moments = items.map(({ createdAt }) => createdAt).sort();
  return moments.at(-1) ?? '';
}

const newerThan = (moment: string, payouts: readonly Payout[]): Payout | undefined =>
  payouts.find(({ createdAt, status }) => createdAt > moment && !payoutMoneyReturned(status));

export function withdrawalPress(withdraw: () => Promise<unknown>) {
  let before: string | null = null;
  /** What the service holds of it, maybe of an earlier press. */
  async function find(): Promise<Payout | null> {
    if (before === null) return null;
    const found = newerThan(before, (await getPayoutsPage(1)).items);
    if (found) forgetSentWithdrawal();
    return found ?? null;
  }
  return {
    find,
    /** Null when the service has accepted it; else the withdrawal that it turned out to hold. */
    async send(): Promise<Payout | null> {
      before = await heldBefore(PRESS, latestMoment);
      return sendOrFind({ what: PRESS + before, send: () => withdraw().then(() => null), find });
    },
  };
}

/** Once somebody has seen that the earlier withdrawal is under way, the next press is a new wish. */
export const forgetSentWithdrawal = (): void => openPresses(PRESS).forEach(closePress);

/** The same for whoever sees it in the list of withdrawals, where it may have arrived already. */
export const forgetWithdrawalIn = (payouts: readonly Payout[]): void =>
  openPresses(PRESS)
    .filter((press) => newerThan(press.slice(PRESS.length), payouts))
    .forEach(closePress);

export async function isCancelled(payoutId: string): Promise<boolean> {
  const { items } = await getPayoutsPage(1);
  return items.some(({ id, status }) => id === payoutId && status === 'cancelled');
}

export const cancelWithdrawal = (payoutId: string): Promise<boolean> =>
  sendOrFind({
    what: `cancel withdrawal ${payoutId}`,
    send: () => cancelOwnPayout(payoutId).then(() => true),
    find: () => isCancelled(payoutId),
  });
