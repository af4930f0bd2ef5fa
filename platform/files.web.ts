import { forgetBlob } from './blob-link';
import type { DownloadProgress, FileDownload, FileInfo } from './files.types';

export type { DownloadProgress, FileDownload };

/** A page has no folders; what it reads are the files that the person picked, under "blob:" and "data:" addresses. */
export function cacheDirectory(): string | null {
  return null;
}

export function documentDirectory(): string | null {
  return null;
}

async function readBlob(uri: string): Promise<Blob> {
  return (await fetch(uri)).blob();
}

export async function getFileInfo(uri: string): Promise<FileInfo> {
  try {
    return { exists: true, isDirectory: false, size: (await readBlob(uri)).size };
  } catch {
    return { exists: false, isDirectory: false, size: 0 };
  }
}

export function fileSize(_uri: string): number | null {
  return null;
}

export async function getFileMd5(_uri: string): Promise<string> {
  return '';
}

export async function listDirectory(_uri: string): Promise<string[]> {
  return [];
}

export async function makeDirectory(_uri: string): Promise<void> {}

export async function copyFile(_from: string, _to: string): Promise<void> {
  throw new Error('A page cannot copy files.');
}

export async function moveFile(_from: string, _to: string): Promise<void> {
  throw new Error('A page cannot move files.');
}

export async function writeFile(_uri: string, _bytes: Uint8Array): Promise<void> {
  throw new Error('A page cannot write files.');
}

export async function deleteFile(uri: string): Promise<void> {
  forgetBlob(uri);
}

export async function getFreeDiskSpace(): Promise<number> {
  return (await navigator.storage?.estimate?.())?.quota ?? 0;
}

export async function readFileChunk(
  uri: string,
  offset: number,
  length: number,
): Promise<Uint8Array> {
  return new Uint8Array(await (await readBlob(uri)).slice(offset, offset + length).arrayBuffer());
}

export function downloadFile(
  _url: string,
  _uri: string,
  _onProgress?: (progress: DownloadProgress) => void,
): FileDownload {
  return {
    result: Promise.reject(new Error('A page cannot download into a file.')),
    cancel: async () => {},
  };
}

export async function getContentUri(uri: string): Promise<string> {
  return uri;
}
