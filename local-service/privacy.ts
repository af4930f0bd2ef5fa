import { randomUUID } from 'node:crypto';

import type { AccountDeletionStatus, DataExport } from '@/services/account/account-data.service';
import type {
  DataSubjectRequest,
  PendingMaterialConsent,
} from '@/services/legal/compliance.service';

import { SEEDED_ACCOUNTS } from './accounts';
import { type BookingRecord, isCancelled } from './bookings';
import { idOf } from './ids';
import { DAY_MS } from './manila';
import { notFound, Refusal } from './routes';
import { walletOf } from './wallet';
import type { Account, World } from './world';

const ANSWER_DAYS = 15;
const COOLING_OFF_DAYS = 30;
const FILE_DAYS = 7;
/** How long an export waits, and how long it is worked on. */
const EXPORT_STEP_MS = 2_000;

/** What an account has asked for and agreed to. The latest stand first. */
export interface PrivacyRecords {
  requests: DataSubjectRequest[];
  exports: (DataExport & { fileKey: string })[];
  closing: AccountDeletionStatus | null;
  pendingConsents: PendingMaterialConsent[];
}

const inDays = (days: number) => new Date(Date.now() + days * DAY_MS).toISOString();

export function privacyOf(world: World, { id }: Account): PrivacyRecords {
  const known = world.privacy.get(id);
  if (known) return known;
  const records: PrivacyRecords =
    id === SEEDED_ACCOUNTS.customer.id
      ? seededRecords()
      : { requests: [], exports: [], closing: null, pendingConsents: [] };
  world.privacy.set(id, records);
  return records;
}

// Requests to the Data Protection Officer

export function fileRequest(
  records: PrivacyRecords,
  requestType: DataSubjectRequest['requestType'],
): DataSubjectRequest {
  const request: DataSubjectRequest = {
    id: randomUUID(),
    requestType,
    status: 'received',
    receivedAt: inDays(0),
    dueAt: inDays(ANSWER_DAYS),
  };
  records.requests.unshift(request);
  return request;
}

// Copies of the data

export function startExport(
  world: World,
  { exports }: PrivacyRecords,
  format: DataExport['format'],
): DataExport {
  if (exports.some(({ status }) => status === 'pending' || status === 'processing'))
    throw new Refusal(409, 'export_running', 'Your last download is still being prepared.');
  const started: PrivacyRecords['exports'][number] = {
    id: randomUUID(),
    status: 'pending',
    format,
    createdAt: inDays(0),
    downloadAvailable: false,
    fileKey: randomUUID(),
  };
  exports.unshift(started);
  world.later(EXPORT_STEP_MS, () => (started.status = 'processing'));
  world.later(2 * EXPORT_STEP_MS, () =>
    Object.assign(started, {
      status: 'completed',
      downloadAvailable: true,
      expiresAt: inDays(FILE_DAYS),
    }),
  );
  return started;
}

/** The file opens in a browser that isn't signed in: its key stands in the address. */
export function exportFile(world: World, exportId: string | undefined, key: string | undefined) {
  for (const [accountId, { exports }] of world.privacy) {
    const found = exports.find(({ id, fileKey }) => id === exportId && fileKey === key);
    const account = world.accounts.get(accountId);
    if (found?.downloadAvailable && account) return fileOf(world, account, found.format);
  }
  throw notFound('File');
}

function fileOf(world: World, account: Account, format: DataExport['format']) {
  const { firstName, lastName, phone, email } = account;
  const bookings = bookingsOf(world, account).map(({ id, serviceName, status, createdAt }) => ({
    id,
    serviceName,
    status,
    createdAt,
  }));
  if (format === 'json') {
    const text = JSON.stringify({ firstName, lastName, phone, email, bookings }, null, 2);
    return { bytes: Buffer.from(text), type: 'application/json' };
  }
  const lines = [
    ['Name', [firstName, lastName].filter(Boolean).join(' ')],
    ['Mobile number', phone],
    ['Email', email],
    ...bookings.map((booking) => ['Booking', ...Object.values(booking)]),
  ];
  const cell = (value: unknown) => `"${String(value ?? '').replaceAll('"', '""')}"`;
  const text = lines.map((line) => line.map(cell).join(',')).join('\n');
  return { bytes: Buffer.from(text), type: 'text/csv; charset=utf-8' };
}

// Closing the account

const bookingsOf = (world: World, { id }: Account): BookingRecord[] =>
  [...world.bookings.values()].filter(
    ({ customerId, providerUserId }) => customerId === id || providerUserId === id,
  );

const UNDER_WAY = ['provider_en_route', 'provider_arrived', 'in_progress'];
const FINISHED = ['paid_out', 'resolved'];

/** Why the account can't close yet. */
function whyOpen(world: World, account: Account): string | null {
  const open = bookingsOf(world, account).filter(
    (booking) => !isCancelled(booking) && !FINISHED.includes(booking.status),
  );
  if (open.some(({ status }) => UNDER_WAY.includes(status)))
    return 'A booking is still in progress.';
  if (open.some(({ status }) => status === 'disputed')) return 'You have an unresolved dispute.';
  if (open.some(({ escrowStatus }) => escrowStatus === 'held'))
    return 'You have active bookings with money in escrow.';
  if (open.length > 0) return 'You have active bookings.';
  const wallets = [walletOf(world, account.id), walletOf(world, account.id, 'provider')];
  return wallets.some(({ available, pending }) => available + pending > 0)
    ? 'Your wallet balance must be zero. Withdraw it first.'
    : null;
}

export function scheduleClosing(
  world: World,
  account: Account,
  reason: string | null,
): AccountDeletionStatus {
  const records = privacyOf(world, account);
  if (records.closing)
    throw new Refusal(409, 'already_closing', 'You already have a pending account deletion.');
  const obstacle = whyOpen(world, account);
  if (obstacle) throw new Refusal(409, 'cannot_close', obstacle);
  records.closing = {
    status: 'cooling_off',
    coolingOffEndsAt: inDays(COOLING_OFF_DAYS),
    reason,
  };
  return records.closing;
}

export function cancelClosing(records: PrivacyRecords): void {
  if (!records.closing)
    throw new Refusal(404, 'not_closing', 'There is no pending account deletion to cancel.');
  records.closing = null;
}

/** Something in every state. */
function seededRecords(): PrivacyRecords {
  const request = (
    sentDaysAgo: number,
    given: Pick<DataSubjectRequest, 'requestType' | 'status'> & Partial<DataSubjectRequest>,
  ): DataSubjectRequest => ({
    id: idOf('data request', String(sentDaysAgo)),
    receivedAt: inDays(-sentDaysAgo),
    dueAt: inDays(ANSWER_DAYS - sentDaysAgo),
    ...given,
  });
  const file = (
    askedDaysAgo: number,
    given: Pick<DataExport, 'format' | 'status'> & Partial<DataExport>,
  ) => ({
    id: idOf('data export', String(askedDaysAgo)),
    createdAt: inDays(-askedDaysAgo),
    downloadAvailable: false,
    fileKey: randomUUID(),
    ...given,
  });
  return {
    requests: [
      request(4, { requestType: 'correction', status: 'in_progress' }),
      request(40, {
        requestType: 'access',
        status: 'completed',
        responsePayloadUrl: 'https://files.example.com/answers/liza-ramos',
      }),
      request(90, {
        requestType: 'portability',
        status: 'rejected',
        rejectionReason:
          'The data can only be handed to a company that you name. Send a new request with its name and address.',
      }),
    ],
    exports: [
      file(2, {
        format: 'csv',
        status: 'completed',
        downloadAvailable: true,
        expiresAt: inDays(FILE_DAYS - 2),
      }),
      file(30, { format: 'csv', status: 'expired' }),
      file(31, { format: 'json', status: 'failed' }),
    ],
    closing: null,
    pendingConsents: [
      {
        consentType: 'privacy_policy',
        latestVersion: '2026-11-11',
        changeSummary: 'It now says how long voice notes are kept, and who can listen to them.',
        userCurrentVersion: '2026-03-01',
        userLastAction: 'granted',
      },
      {
        consentType: 'cookie_policy',
        latestVersion: '2026-11-11',
        changeSummary: 'It names what the website keeps in the browser.',
      },
    ],
  };
}
