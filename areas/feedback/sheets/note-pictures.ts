/** Pictures that go with a typed note, made small enough for a weak connection. */
import { readCopiedPicture } from '@/platform/clipboard';
import { readRecordedBytes } from '@/services/feedback/voice-feedback-files';
import { pickPhotos } from '@/services/media/pick-photos';
import { rememberPickedFile } from '@/services/media/picked-image';
import { fitting, withPhoto } from '@/services/media/resize-photo';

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
export async function pickNotePictures(limit: number): Promise<NotePicture[]> {
  const picked = await pickPhotos('library', { limit, quality: 1 });
  const pictures: NotePicture[] = [];
  for (const { uri, file } of Array.isArray(picked) ? picked.slice(0, limit) : []) {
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
    const saved = await withPhoto(uri, (photo) =>
      photo.save({ ...fitting(NOTE_PICTURE_MAX_EDGE, photo), quality: NOTE_PICTURE_JPEG_QUALITY }),
    );
    const { uri: previewUri, file, width, height } = saved;
    rememberPickedFile(previewUri, file);
    const bytes = await readRecordedBytes({ uri: previewUri, blob: file });
    if (!bytes?.length || bytes.length > NOTE_PICTURE_MAX_BYTES) return null;
    return { previewUri, bytes, mime: 'image/jpeg', width, height };
  } catch {
    return null;
  }
}
