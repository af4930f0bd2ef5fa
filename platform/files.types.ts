export type FileInfo = { exists: boolean; isDirectory: boolean; size: number };

export type DownloadProgress = {
  received: number;
  /** What the server announced; 0 or less when it announced nothing. */
  total: number;
};

export type FileDownload = {
  /** The answer's status once the file is complete, or null when the download was cancelled. */
  result: Promise<{ status: number } | null>;
  cancel: () => Promise<void>;
};
