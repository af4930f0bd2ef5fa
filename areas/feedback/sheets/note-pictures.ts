/** Pictures that go with a typed note, made small enough for a weak connection. */
import { readCopiedPicture } from '@/platform/clipboard';
import { openPhoto } from '@/platform/resize-photo';
import { readRecordedBytes } from '@/services/feedback/voice-feedback-files';
import { loadImagePicker } from '@/services/media/image-picker-loader';
import { rememberPickedFile } from '@/services/media/picked-image';

export const NOTE_MAX_PICTURES = 10;
const NOTE_PICTURE_MAX_EDGE = 1600;
const NOTE_PICTURE_MAX_BYTES = 1_500_000;
const NOTE_PICTURE_JPEG_QUALITY = 0.72;

export type NotePicture = {
  /** A link on this device. */
  previewUri: string;
  bytes: Uint8Array;
  mime: 'image/jpeg';
  /** Pixels. */
  width: number;
  height: number;
};

/** One after another: a decoded photo takes tens of megabytes. What can't be used is left out. */
export async function pickNotePictures(selectionLimit: number): Promise<NotePicture[]> {
  const picker = await loadImagePicker();
  const { assets } = await picker.launchLibrary({
    mediaType: 'images',
    selectionLimit,
    quality: 1,
  });
  const pictures: NotePicture[] = [];
  for (const { uri, file } of assets?.slice(0, selectionLimit) ?? []) {
    rememberPickedFile(uri, file);
    const picture = await toNotePicture(uri);
    if (picture) pictures.push(picture);
  }
  return pictures;
}

/** Null when nothing usable was copied. */
export async function pasteNotePicture(): Promise<NotePicture | null> {
  const copied = await readCopiedPicture(NOTE_PICTURE_JPEG_QUALITY);
  return copied ? toNotePicture(copied) : null;
}

/** Null for what is no picture, or stays too large. */
async function toNotePicture(uri: string): Promise<NotePicture | null> {
  try {
    const { uri: previewUri, file, width, height } = await shrink(uri);
    rememberPickedFile(previewUri, file);
    const bytes = await readRecordedBytes({ uri: previewUri, blob: file });
    if (!bytes?.length || bytes.length > NOTE_PICTURE_MAX_BYTES) return null;
    return { previewUri, bytes, mime: 'image/jpeg', width, height };
  } catch {
    return null;
  }
}

async function shrink(uri: string) {
  const photo = await openPhoto(uri);
  try {
    const { width, height } = photo;
    const isLarge = Math.max(width, height) > NOTE_PICTURE_MAX_EDGE;
    const side = width >= height ? 'width' : 'height';
    return await photo.save({
      ...(isLarge && { [side]: NOTE_PICTURE_MAX_EDGE }),
      quality: NOTE_PICTURE_JPEG_QUALITY,
    });
  } finally {
    photo.release();
  }
}
