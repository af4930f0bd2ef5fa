import { chunkCount, openChunkReader, type ChunkReader } from '@/services/media/chunk-reader';
import {
  completeUpload,
  getUploadState,
  putChunk,
  startUpload,
  type JobMediaUpload,
  type UploadPurpose,
} from '@/services/media/job-media.service';
import {
  apiErrorInfo,
  describeMediaError,
  isRetryableStatus,
  mediaErrorCopy,
  type MediaWordingLimits,
} from '@/services/media/media-errors';
import { rememberSentPhoto } from '@/services/media/picked-image';
import type { PickedMedia } from '@/services/media/media-types';

/** Waits before each further try of one call. */
const DEFAULT_BACKOFF_MS: readonly number[] = [1000, 2000, 4000, 8000, 16000];

const MOST_PASSES = 3;
/** The service gets about two minutes to check a file. */
const MOST_COMPLETIONS = 61;
const CHECK_WAIT_MS = 2000;
/** How often in one upload the service may ask for something that it was sent before. */
const MOST_RESTARTS = 3;

/** Limits that the person can end by waiting or removing something, not we by trying again. */
const LASTING_REFUSALS = new Set<string | null>(['job_media_quota', 'job_media_daily_limit']);

/** The failure of an upload; its message is the sentence for the user. */
export class MediaUploadError extends Error {
  override readonly name = 'MediaUploadError';

  constructor(message: string, cause?: unknown) {
    super(message, { cause });
  }
}

class CancelledUpload extends Error {
  constructor() {
    super('cancelled');
  }
}

export type UploadOptions = {
  purpose: UploadPurpose;
  conversationId?: string | null;
  backoffMs?: readonly number[];
  limits?: MediaWordingLimits;
  /** True stops the upload at its next step. */
  isCancelled?: () => boolean;
  /** Told once, as soon as the service has named the upload. */
  onMediaId?: (id: string) => void;
  onStatus?: (status: 'uploading' | 'processing') => void;
  /** Told after each chunk that the service has taken. */
  onProgress?: (chunksDone: number, totalChunks: number) => void;
};

const sleep = (ms: number) =>
  ms > 0 ? new Promise<void>((resolve) => setTimeout(resolve, ms)) : Promise.resolve();

const isComplete = ({ status }: JobMediaUpload) => status === 'stored' || status === 'attached';

/** Uploads one item and gives the id of the stored media. Every failure is a `MediaUploadError`. */
export async function uploadPickedMedia(
  picked: PickedMedia,
  clientUploadId: string,
  options: UploadOptions,
): Promise<string> {
  let reader: ChunkReader | null = null;
  try {
    reader = await openChunkReader(picked.source).catch((error: unknown) => {
      throw new MediaUploadError(unreadableCopy(picked), error);
    });
    if (!(reader.size > 0)) throw new MediaUploadError(unreadableCopy(picked));
    const id = await new Upload(picked, clientUploadId, reader, options).run();
    if (picked.kind === 'photo') rememberSentPhoto(id, picked.previewUri);
    return id;
  } catch (error) {
    if (error instanceof CancelledUpload || error instanceof MediaUploadError) throw error;
    throw new MediaUploadError(describeMediaError(error, picked.kind, options.limits), error);
  } finally {
    reader?.close();
  }
}

const unreadableCopy = ({ kind }: PickedMedia) =>
  `This ${kind === 'voice' ? 'voice note' : kind} could not be read. Remove it and add it again.`;

class Upload {
  private total = 0;
  private next = 0;
  private restarts = 0;
  private chunkBytes = 0;

  constructor(
    private readonly picked: PickedMedia,
    private readonly clientUploadId: string,
    private readonly reader: ChunkReader,
    private readonly options: UploadOptions,
  ) {}

  async run(): Promise<string> {
    const { kind, mime, durationMs, width, height } = this.picked;
    const { purpose, conversationId, limits, onMediaId } = this.options;
    const upload = await this.retry(() =>
      startUpload({
        purpose,
        conversationId,
        kind,
        mime,
        totalBytes: this.reader.size,
        clientUploadId: this.clientUploadId,
        durationMs,
        width,
        height,
      }),
    );
    onMediaId?.(upload.id);
    if (isComplete(upload)) return upload.id;
    if (upload.status === 'rejected') {
      const code = upload.rejectionCode || 'malformed';
      throw new MediaUploadError(mediaErrorCopy({ status: 400, code }, kind, limits));
    }

    this.chunkBytes = upload.chunkBytes;
    this.total = upload.totalChunks || chunkCount(this.reader.size, upload.chunkBytes);
    this.next = upload.status === 'processing' ? this.total : upload.nextIndex;

    for (let pass = 0; pass < MOST_PASSES; pass += 1) {
      const stored = (await this.sendChunks(upload.id)) ?? (await this.complete(upload.id));
      if (stored) return stored;
      if (this.next >= this.total) break;
    }
    const code = 'upload_incomplete';
    throw new MediaUploadError(mediaErrorCopy({ status: 409, code }, kind, limits));
  }

  /** Sends what the service lacks. Gives the media id when the file turns out to be stored already. */
  private async sendChunks(id: string): Promise<string | null> {
    if (this.next >= this.total) return null;
    // A service that names no size would have us send nothing, for ever.
    if (this.chunkBytes <= 0)
      throw new MediaUploadError(mediaErrorCopy({ status: 400, code: null }, this.picked.kind));

    this.options.onStatus?.('uploading');
    while (this.next < this.total) {
      this.stopIfCancelled();
      const index = this.next;
      try {
        this.next = Math.max(await this.sendChunk(id, index), index + 1);
        this.options.onProgress?.(Math.min(this.next, this.total), this.total);
      } catch (error) {
        const { status, code, nextIndex } = apiErrorInfo(error);
        if (status === 409 && code === 'chunk_out_of_order' && nextIndex !== null) {
          if (nextIndex <= index) this.restarts += 1;
          if (this.restarts > MOST_RESTARTS) throw error;
          this.next = nextIndex;
        } else if (status === 409 && code === 'not_uploading') {
          const state = await this.retry(() => getUploadState(id));
          if (isComplete(state)) return state.id;
          if (state.status !== 'processing') throw error;
          this.chunkBytes = state.chunkBytes || this.chunkBytes;
          this.next = this.total;
        } else {
          throw error;
        }
      }
    }
    return null;
  }

  /**
   * Gives the index that the service wants next. When an answer was lost the chunk may have arrived all the same, so a
   * further try first asks what the service holds.
   */
  private async sendChunk(id: string, index: number): Promise<number> {
    const bytes = await this.reader.read(index, this.chunkBytes);
    return this.retry(async (isRepeat) => {
      if (isRepeat) {
        const state = await getUploadState(id);
        if (isComplete(state) || state.status === 'processing') return this.total;
        if (state.nextIndex > index) return state.nextIndex;
      }
      return (await putChunk(id, index, bytes)).nextIndex;
    });
  }

  /** Gives the media id once the service has checked the file, or null when it lacks chunks or takes too long. */
  private async complete(id: string): Promise<string | null> {
    this.options.onStatus?.('processing');
    for (let attempt = 0; attempt < MOST_COMPLETIONS; attempt += 1) {
      this.stopIfCancelled();
      try {
        return (await this.retry(() => completeUpload(id))).id;
      } catch (error) {
        const { status, code, nextIndex } = apiErrorInfo(error);
        if (status === 409 && code === 'processing') {
          await sleep(CHECK_WAIT_MS);
        } else if (status === 409 && code === 'upload_incomplete' && nextIndex !== null) {
          this.next = nextIndex;
          return null;
        } else {
          throw error;
        }
      }
    }
    return null;
  }

  /** Repeats a call that failed for a passing reason. */
  private async retry<T>(call: (isRepeat: boolean) => Promise<T>): Promise<T> {
    const waits = this.options.backoffMs ?? DEFAULT_BACKOFF_MS;
    for (let made = 0; ; made += 1) {
      this.stopIfCancelled();
      try {
        return await call(made > 0);
      } catch (error) {
        const wait = waits[made];
        const { status, code } = apiErrorInfo(error);
        if (wait === undefined || !isRetryableStatus(status) || LASTING_REFUSALS.has(code))
          throw error;
        await sleep(wait);
      }
    }
  }

  private stopIfCancelled(): void {
    if (this.options.isCancelled?.()) throw new CancelledUpload();
  }
}
