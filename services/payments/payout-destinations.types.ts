/** The saved accounts that a Service Provider is paid to, as the service tells of them. */
import { PAYOUT_METHOD_IDS, type PayoutMethod } from '@/services/payments/payout.types';
import { clockOffsetMs } from '@/services/session/session-tokens';
import { instantOf } from '@/utils/manila-clock';
import { fieldsOf, isRecord } from '@/utils/records';

const STATUSES = [
  'pending_code',
  'pending_staff_check',
  'needs_review',
  'in_hold',
  'active',
  'replaced',
  'retired',
  'revoked',
  'rejected',
  'abandoned',
] as const;
export type PayoutDestinationStatus = (typeof STATUSES)[number];

const CHANNELS = ['email', 'sms', 'whatsapp'] as const;

/** A contact of the Service Provider that a code can be sent to. */
export interface CodeChannel {
  channel: (typeof CHANNELS)[number];
  /** As much of the address or number as may be shown. */
  label: string;
}

export interface PayoutDestination {
  id: string;
  method: PayoutMethod;
  bankCode: string | null;
  bankName: string | null;
  last4: string;
  accountName: string;
  status: PayoutDestinationStatus;
  /** Why it has to be looked at: "mismatch" when the name isn't the Service Provider's. */
  reviewReason: string | null;
  /** From then on a new account can receive payouts. */
  holdUntil: string | null;
  activatedAt: string | null;
  endedAt: string | null;
  createdAt: string | null;
  awaitingStaffCall: boolean;
  sentTo: string | null;
  channels: CodeChannel[];
  resendAvailableAt: string | null;
}

export interface PayoutDestinationsState {
  /** Where payouts go now. */
  active: PayoutDestination | null;
  /** The one change that is under way. */
  openChange: PayoutDestination | null;
  history: PayoutDestination[];
  payoutsLocked: boolean;
  /** Set while changes and withdrawals wait because somebody changed how this account signs in. */
  contactChangePauseUntil: string | null;
  payeeName: string | null;
  businessName: string | null;
  codeChannels: CodeChannel[];
}

/** A code on its way. */
export interface SentCode {
  sentTo: string | null;
  channels: CodeChannel[];
  resendAvailableAt: string | null;
  deliveryFailed: boolean;
}

export interface AddedDestination extends SentCode {
  id: string;
  status: PayoutDestinationStatus;
  alreadyActive: boolean;
  awaitingStaffCall: boolean;
}

export type CheckedDestination = Pick<PayoutDestination, 'status' | 'holdUntil' | 'reviewReason'>;

/** What is read of an account's number, which nobody needs in full. */
export const lastFour = (text: string | null | undefined): string =>
  (text ?? '').replace(/\D/g, '').slice(-4);

const filled = (value: unknown): string | null =>
  typeof value === 'string' && value.trim() !== '' ? value : null;

const oneOf = <Word extends string>(words: readonly Word[], value: unknown): Word | null =>
  words.find((word) => word === value) ?? null;

/** A sentence that names a time needs one. */
const readTime = (value: unknown): string | null => {
  const text = filled(value);
  return instantOf(text) === null ? null : text;
};

const readChannels = (value: unknown): CodeChannel[] =>
  (Array.isArray(value) ? value : []).flatMap((item) => {
    const { channel: name, sentTo, label: ownLabel } = fieldsOf(item);
    const channel = oneOf(CHANNELS, name);
    const label = filled(sentTo) ?? filled(ownLabel);
    return channel && label ? [{ channel, label }] : [];
  });

/** When the next code may be asked for, by this phone's clock: one that is late would keep people waiting for longer. */
function readResendTime(fields: Record<string, unknown>): string | null {
  const at = instantOf(filled(fields.resendAvailableAt));
  if (at !== null) return timeText(at + clockOffsetMs());
  const seconds = Number(
    fields.resendInSeconds ?? fields.resendAfterSeconds ?? fields.retryAfterSeconds,
  );
  return seconds > 0 ? timeIn(seconds) : null;
}

/** Null for what is no time. */
function timeText(moment: number): string | null {
  const at = instantOf(moment);
  return at === null ? null : new Date(at).toISOString();
}

export const timeIn = (seconds: number): string | null => timeText(Date.now() + seconds * 1000);

export function readDestination(raw: unknown): PayoutDestination | null {
  const fields = fieldsOf(raw);
  const id = filled(fields.id);
  const method = oneOf(PAYOUT_METHOD_IDS, fields.method);
  const status = oneOf(STATUSES, fields.status);
  if (!id || !method || !status) return null;
  return {
    id,
    method,
    bankCode: filled(fields.bankCode),
    bankName: filled(fields.bankName),
    last4: lastFour(filled(fields.accountLast4) ?? filled(fields.last4)),
    accountName: filled(fields.accountName) ?? '',
    status,
    reviewReason: filled(fields.reviewReason),
    holdUntil: readTime(fields.holdUntil),
    activatedAt: filled(fields.activatedAt),
    endedAt: filled(fields.endedAt),
    createdAt: filled(fields.createdAt),
    awaitingStaffCall: status === 'pending_staff_check' || fields.awaitingStaffCall === true,
    sentTo: filled(fields.sentTo),
    channels: readChannels(fields.codeChannels ?? fields.channels),
    resendAvailableAt: readResendTime(fields),
  };
}

export function readDestinationsState(raw: unknown): PayoutDestinationsState {
  const fields = fieldsOf(raw);
  return {
    active: readDestination(fields.active),
    openChange: readDestination(fields.openChange),
    history: (Array.isArray(fields.history) ? fields.history : []).flatMap(
      (item) => readDestination(item) ?? [],
    ),
    payoutsLocked: fields.payoutsLocked === true,
    contactChangePauseUntil: filled(fields.contactChangePauseUntil) ?? filled(fields.pauseUntil),
    payeeName: filled(fields.payeeName) ?? filled(fields.verifiedLegalName),
    businessName: filled(fields.businessName) ?? filled(fields.verifiedBusinessName),
    codeChannels: readChannels(fields.codeChannels),
  };
}

export function readSentCode(raw: unknown): SentCode {
  const fields = fieldsOf(raw);
  return {
    sentTo: filled(fields.sentTo),
    channels: readChannels(fields.codeChannels ?? fields.channels),
    resendAvailableAt: readResendTime(fields),
    deliveryFailed: fields.delivery === 'failed',
  };
}

const destinationIn = (fields: Record<string, unknown>) =>
  isRecord(fields.destination) ? fields.destination : fields;

export function readAddedDestination(raw: unknown): AddedDestination {
  const fields = fieldsOf(raw);
  const destination = destinationIn(fields);
  const status = oneOf(STATUSES, destination.status) ?? 'pending_code';
  return {
    id: filled(destination.id) ?? '',
    status,
    alreadyActive: fields.alreadyActive === true || fields.next === 'none' || status === 'active',
    awaitingStaffCall:
      fields.next === 'staff_check' ||
      status === 'pending_staff_check' ||
      fields.awaitingStaffCall === true,
    ...readSentCode(fields),
  };
}

export function readCheckedDestination(raw: unknown): CheckedDestination {
  const destination = destinationIn(fieldsOf(raw));
  return {
    status: oneOf(STATUSES, destination.status) ?? 'in_hold',
    holdUntil: readTime(destination.holdUntil),
    reviewReason: filled(destination.reviewReason),
  };
}
