/** How far a new payout account is, and what its Service Provider is shown of that. */
import { labelOf } from '@/areas/earnings/payout-safety-words';
import type {
  AddedDestination,
  CheckedDestination,
  CodeChannel,
  PayoutDestination,
  PayoutDestinationsState,
  PayoutDestinationStatus,
  SentCode,
} from '@/services/payments/payout-destinations.types';

/** An account that waits for its code. */
export type PendingChange = SentCode & { id: string; account: string };

export type ChangeStep =
  /** `refusal`: why an account that was on its way won't be saved. */
  | { name: 'form'; refusal?: string }
  | { name: 'code'; change: PendingChange }
  | { name: 'staff_call'; account: string }
  | { name: 'saved'; holdUntil: string | null }
  | { name: 'review'; reason: string | null };

const ENDED: Partial<Record<PayoutDestinationStatus, string>> = {
  rejected: 'This account was not approved. Use a different one.',
  revoked: 'This account was stopped. Use a different one, or message Support.',
  abandoned: 'This change was not finished. Add the account again.',
  replaced: 'This account is no longer used. Add it again.',
  retired: 'This account is no longer used. Add it again.',
};

export const isEnded = (status: PayoutDestinationStatus): boolean => status in ENDED;

/** After the service has taken in a new account. `account` is what it is called. */
export function stepAfterAdding(added: AddedDestination, account: string): ChangeStep {
  const { id, status, awaitingStaffCall, sentTo, channels, resendAvailableAt, deliveryFailed } =
    added;
  if (isEnded(status)) return { name: 'form', refusal: ENDED[status] };
  if (awaitingStaffCall || !sentTo) return { name: 'staff_call', account };
  return {
    name: 'code',
    change: { id, account, sentTo, channels, resendAvailableAt, deliveryFailed },
  };
}

/** Null where the code is still wanted. */
export function stepAfterCode(checked: CheckedDestination, account: string): ChangeStep | null {
  const { status, holdUntil, reviewReason } = checked;
  if (status === 'pending_code') return null;
  if (status === 'pending_staff_check') return { name: 'staff_call', account };
  if (status === 'needs_review') return { name: 'review', reason: reviewReason };
  return isEnded(status) ? { name: 'form', refusal: ENDED[status] } : { name: 'saved', holdUntil };
}

/** Takes up a change that was begun before. `channels` are those of the Service Provider. */
function stepOfChange(change: PayoutDestination, channels: CodeChannel[]): ChangeStep {
  const account = labelOf(change);
  if (change.awaitingStaffCall) return { name: 'staff_call', account };
  const { id, sentTo, resendAvailableAt } = change;
  return (
    stepAfterCode(change, account) ?? {
      name: 'code',
      change: {
        id,
        account,
        sentTo,
        channels: change.channels.length > 0 ? change.channels : channels,
        resendAvailableAt,
        deliveryFailed: false,
      },
    }
  );
}

/** Where somebody begins who comes to finish the change with this id. */
export function stepToResume(
  { openChange, codeChannels }: PayoutDestinationsState,
  id: string,
): ChangeStep {
  const isOpen = openChange?.id === id && !isEnded(openChange.status);
  return isOpen ? stepOfChange(openChange, codeChannels) : { name: 'form' };
}
