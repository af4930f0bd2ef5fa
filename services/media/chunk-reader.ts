import { cacheDirectory, copyFile, deleteFile, getFileInfo, readFileChunk } from '@/platform/files';
import type { MediaSource } from '@/services/media/media-types';

/** Reads a file piece by piece, so that a large one never stands in memory as a whole. */
export type ChunkReader = {
  /** Bytes, as they were when the reader was opened. */
  readonly size: number;
  read: (index: number, chunkBytes: number) => Promise<Uint8Array>;
  close: () => void;
};

export function chunkCount(totalBytes: number, chunkBytes: number): number {
  return totalBytes <= 0 ? 0 : Math.ceil(totalBytes / chunkBytes);
}

function chunkRange(index: number, chunkBytes: number, size: number) {
  const start = index * chunkBytes;
  if (!Number.isInteger(index) || index < 0 || start >= size)
    throw new Error(`Chunk ${index} is outside the file.`);
  return { start, length: Math.min(chunkBytes, size - start) };
}

export async function openChunkReader(source: MediaSource): Promise<ChunkReader> {
  if (source.platform === 'web') {
    const { blob } = source;
    return {
      size: blob.size,
      read: async (index, chunkBytes) => {
        const { start, length } = chunkRange(index, chunkBytes, blob.size);
        return new Uint8Array(await blob.slice(start, start + length).arrayBuffer());
      },
      close: () => {},
    };
  }

  // Another app's file can only be read from its start to its end, so a copy serves the chunks.
  let copy = source.uri.startsWith('content://') ? newCopyUri() : null;
  const uri = copy ?? source.uri;
  const close = () => {
    if (copy) deleteFile(copy).catch(() => {});
    copy = null;
  };

  try {
    if (copy) await copyFile(source.uri, copy);
    const { exists, size } = await getFileInfo(uri);
    if (!exists) throw new Error('The file is no longer there.');
    return {
      size,
      read: async (index, chunkBytes) => {
        const { start, length } = chunkRange(index, chunkBytes, size);
        return readFileChunk(uri, start, length);
      },
      close,
    };
  } catch (error) {
    close();
    throw error;
  }
}

function newCopyUri(): string {
  const random = Math.random().toString(36).slice(2);
  return `${cacheDirectory() ?? ''}job-media-${Date.now()}-${random}`;
}
