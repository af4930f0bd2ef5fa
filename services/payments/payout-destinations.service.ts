/**
 * The saved accounts that a Service Provider is paid to. The service confirms each new one, and holds it back for a while,
 * so that somebody who got hold of the phone can't send the money elsewhere.
 */
import { ApiError, apiClient } from '@/services/http/api-client.service';
import { answerData } from '@/services/http/service-answer';
import {
  readAddedDestination,
  readCheckedDestination,
  readDestinationsState,
  readSentCode,
  type AddedDestination,
  type CheckedDestination,
  type CodeChannel,
  type PayoutDestinationsState,
  type SentCode,
} from '@/services/payments/payout-destinations.types';
import type { PayoutMethod } from '@/services/payments/payout.types';
import { pathSegment } from '@/utils/path-segment';
import { filled } from '@/utils/records';

const DESTINATIONS = '/api/v1/wallet/payout-destinations';
const PAYOUTS = '/api/v1/wallet/payouts';

export const getPayoutDestinations = async (): Promise<PayoutDestinationsState> =>
  readDestinationsState(answerData(await apiClient.get(DESTINATIONS)));

export type NewPayoutAccount = {
  method: PayoutMethod;
  /** Digits only. */
  accountNumber: string;
  accountName: string;
  bankCode?: string;
};

/** The same `key` tells the service that these are the same details, sent once more. */
export async function addPayoutDestination(
  { method, accountNumber, accountName, bankCode }: NewPayoutAccount,
  key: string,
): Promise<AddedDestination> {
  const body = filled({ method, accountNumber, accountName, bankCode });
  const headers = { 'Idempotency-Key': key };
  return readAddedDestination(answerData(await apiClient.post(DESTINATIONS, body, { headers })));
}

/** Without a channel the code goes where the last one went. */
export async function sendPayoutCode(
  id: string,
  channel?: CodeChannel['channel'],
): Promise<SentCode> {
  const path = `${DESTINATIONS}/${pathSegment(id)}/send-code`;
  return readSentCode(answerData(await apiClient.post(path, filled({ channel }))));
}

export async function verifyPayoutCode(id: string, code: string): Promise<CheckedDestination> {
  const path = `${DESTINATIONS}/${pathSegment(id)}/verify`;
  return readCheckedDestination(answerData(await apiClient.post(path, { code })));
}

export async function cancelPayoutChange(id: string): Promise<void> {
  await apiClient.delete(`${DESTINATIONS}/${pathSegment(id)}`);
}

/** What its owner says they didn't make; nothing stops the payouts all the same. */
export type LockTarget = { destinationId?: string; payoutId?: string };

export async function lockPayouts({ destinationId, payoutId }: LockTarget): Promise<void> {
  await apiClient.post(`${PAYOUTS}/lock`, filled({ destinationId, payoutId }));
}

export async function cancelOwnPayout(payoutId: string): Promise<void> {
  await apiClient.post(`${PAYOUTS}/${pathSegment(payoutId)}/cancel`, {});
}

// Why a code was refused

type CodeProblem = {
  problem: 'expired' | 'too_many' | 'wrong' | 'other';
  triesLeft: number | null;
};

export function readCodeProblem(error: unknown): CodeProblem {
  const status = error instanceof ApiError ? error.status : null;
  if (status === 410) return { problem: 'expired', triesLeft: null };
  if (status === 429) return { problem: 'too_many', triesLeft: null };
  if (status !== 422) return { problem: 'other', triesLeft: null };
  const triesLeft = readTriesLeft(error as ApiError);
  return { problem: triesLeft === 0 ? 'too_many' : 'wrong', triesLeft };
}

/** Null where the service doesn't count: that isn't the same as none. */
function readTriesLeft({ body }: ApiError): number | null {
  const given = body?.error?.remainingAttempts;
  const tries = typeof given === 'string' && given.trim() ? Number(given) : given;
  return typeof tries === 'number' && Number.isInteger(tries) && tries >= 0 ? tries : null;
}

/** How long the service wants to be left alone. */
export function readRetryAfterSeconds(error: unknown): number | null {
  if (!(error instanceof ApiError) || error.status !== 429) return null;
  const seconds = error.body?.error?.retryAfterSeconds;
  return typeof seconds === 'number' && Number.isFinite(seconds) && seconds > 0 ? seconds : null;
}
