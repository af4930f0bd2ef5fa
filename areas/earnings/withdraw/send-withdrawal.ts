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

async function newerThan(moment: string): Promise<Payout | null> {
  const { items } = await getPayoutsPage(1);
  const isHeld = ({ createdAt, status }: Payout) =>
    createdAt > moment && !payoutMoneyReturned(status);
  return items.find(isHeld) ?? null;
}

/** Null when the service has accepted it; else the withdrawal that it turned out to hold, maybe of an earlier press. */
export async function sendWithdrawal(send: () => Promise<unknown>): Promise<Payout | null> {
  const before = await heldBefore(PRESS, latestMoment);
  return sendOrFind({
    what: PRESS + before,
    send: () => send().then(() => null),
    find: () => newerThan(before),
  });
}

/** What the service holds of a press that seemed to fail. */
export async function findSentWithdrawal(): Promise<Payout | null> {
  const [press] = openPresses(PRESS);
  const found = press === undefined ? null : await newerThan(press.slice(PRESS.length));
  if (found) forgetSentWithdrawal();
  return found;
}

/** Once somebody has seen that the earlier withdrawal is under way, the next press is a new wish. */
export const forgetSentWithdrawal = (): void => openPresses(PRESS).forEach(closePress);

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
