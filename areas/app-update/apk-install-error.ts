import type { FileDownload } from '@/platform/files';

type ApkInstallErrorCode = 'unavailable' | 'busy' | 'space' | 'cancelled' | 'network' | 'damaged';

export const UNAVAILABLE_MESSAGE = 'Updates can only be installed from the Dalvenora Android app.';
export const INSTALLER_BUSY_MESSAGE = "Android's installer from the last try has not answered yet.";
export const NETWORK_MESSAGE =
  'The download stopped before it finished. Check your connection and try again.';
export const DAMAGED_MESSAGE = 'The download was damaged. Please try again.';

export class ApkInstallError extends Error {
  override name = 'ApkInstallError';

  constructor(
    readonly code: ApkInstallErrorCode,
    message: string,
  ) {
    super(message);
  }
}

/** Cancels one download, also before it has begun. */
export type DownloadControl = {
  readonly cancelled: boolean;
  cancel: () => Promise<void>;
  attach: (download: Pick<FileDownload, 'cancel'> | null) => void;
};

export function createDownloadControl(): DownloadControl {
  let cancelled = false;
  let attached: Pick<FileDownload, 'cancel'> | null = null;
  return {
    get cancelled() {
      return cancelled;
    },
    async cancel() {
      cancelled = true;
      const download = attached;
      attached = null;
      try {
        await download?.cancel();
      } catch {
        // Whatever still arrives is thrown away.
      }
    },
    attach(download) {
      attached = download;
    },
  };
}
