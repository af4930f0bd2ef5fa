import type { DataExport } from '@/services/account/account-data.service';

const REQUEST_NEW_EXPORT = 'Request a new export.';

/** How far an export is. `hint` says how to get another one. */
export function getDataExportStatusText(
  { status, downloadAvailable }: DataExport,
  hint = REQUEST_NEW_EXPORT,
): string {
  switch (status) {
    case 'pending':
      return 'Queued';
    case 'processing':
      return 'Preparing';
    case 'failed':
      return `Failed. ${hint}`;
    case 'expired':
      return `Expired. ${hint}`;
    case 'completed':
      return downloadAvailable ? 'Ready to download' : `Download unavailable. ${hint}`;
    default:
      return 'Status unavailable. Reload this page to check again.';
  }
}
