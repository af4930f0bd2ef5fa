/** A copy of one's own data, and closing the account. */
import { apiClient } from '@/services/http/api-client.service';
import { addOnce, sendOnce, sendOrCheck } from '@/services/http/send-once';
import { answerExtra, answerRecord, answerRecords } from '@/services/http/service-answer';
import { serviceLink } from '@/services/http/service-link';
import { flag, givenWord, id, lazy, record, type RecordOf, text } from '@/utils/record-fields';
import { pathSegment } from '@/utils/path-segment';

const EXPORTS = '/api/v1/account/data-export';
const CLOSING = '/api/v1/account/deletion';

/** A spreadsheet, or a file for programs. */
export type DataExportFormat = 'csv' | 'json';

const dataExportRecord = lazy(() =>
  record({
    id: id(),
    status: givenWord<'pending' | 'processing' | 'completed' | 'failed' | 'expired'>(),
    format: givenWord<DataExportFormat>(),
    createdAt: text(),
    /** When a finished file is deleted. */
    expiresAt: text(),
    downloadAvailable: flag(),
  }),
);
export type DataExport = RecordOf<typeof dataExportRecord>;

const closingRecord = lazy(() =>
  record({
    status: givenWord<'cooling_off' | 'processing'>(),
    coolingOffEndsAt: text(),
    reason: text(),
  }),
);
/** The request to close the account. */
export type AccountDeletionStatus = RecordOf<typeof closingRecord>;

export const isClosingScheduled = (closing: AccountDeletionStatus | null | undefined): boolean =>
  closing?.status === 'cooling_off' || closing?.status === 'processing';

// The calls

const requestDataExport = async (format: DataExportFormat): Promise<DataExport | null> =>
  answerExtra(await apiClient.post(EXPORTS, { format }), dataExportRecord) ?? null;

export const getDataExportStatus = async (): Promise<DataExport[]> =>
  answerRecords(await apiClient.get(EXPORTS), dataExportRecord);

const downloadLinkRecord = lazy(() => record({ url: id() }));

/** Where the file of an export is fetched. The service names a page of its own, or one elsewhere in full. */
export async function getDataExportDownloadUrl(exportId: string): Promise<string> {
  const response = await apiClient.get(`${EXPORTS}/${pathSegment(exportId)}/download-link`);
  return serviceLink(answerRecord(response, downloadLinkRecord).url);
}

/** Null when the service accepted it and said nothing about it that can be read. */
const requestAccountDeletion = async (reason?: string): Promise<AccountDeletionStatus | null> =>
  answerExtra(await apiClient.post(CLOSING, { reason }), closingRecord) ?? null;

async function cancelAccountDeletion(): Promise<void> {
  await apiClient.post(`${CLOSING}/cancel`);
}

/** Null when the account has no request to close it. */
export async function getAccountDeletionStatus(): Promise<AccountDeletionStatus | null> {
  const response = await apiClient.get(`${CLOSING}/status`);
  const isNone = response.data !== null && (response.data.data ?? null) === null;
  return isNone ? null : answerRecord(response, closingRecord);
}

// The presses

const isUnderWay = ({ status }: DataExport) => status === 'pending' || status === 'processing';

export const startDataExport = (format: DataExportFormat): Promise<DataExport | null> =>
  addOnce(
    {
      what: `export data as ${format}`,
      send: () => requestDataExport(format),
      held: getDataExportStatus,
      mark: format,
      markOf: (made) => made.format,
    },
    isUnderWay,
  );

/** An account has one such request at most. */
const entryOf = (closing: AccountDeletionStatus) => ({ ...closing, id: 'closing' });

export async function closeAccount(reason?: string): Promise<AccountDeletionStatus | null> {
  const { made } = await sendOnce({
    what: 'close the account',
    async send() {
      const closing = await requestAccountDeletion(reason);
      return closing && entryOf(closing);
    },
    async held() {
      const closing = await getAccountDeletionStatus();
      return closing && isClosingScheduled(closing) ? [entryOf(closing)] : [];
    },
    isSingle: true,
  });
  return made;
}

export const keepAccount = (): Promise<unknown> =>
  sendOrCheck(
    cancelAccountDeletion,
    async () => !isClosingScheduled(await getAccountDeletionStatus()),
  );
