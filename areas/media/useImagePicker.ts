import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { showAlert } from '@/platform/alerts';
import type { PickerAsset } from '@/platform/photo-picker';
import { openPhoto } from '@/platform/resize-photo';
import { platformConfig } from '@/services/config/platform-config';
import { getErrorMessage } from '@/services/http/error-message';
import { interruptedPick } from '@/services/media/image-picker-loader';
import { pickPhotos } from '@/services/media/pick-photos';
import { rememberPickedFile } from '@/services/media/picked-image';
import {
  uploadImages,
  type UploadContext,
  type UploadedFile,
} from '@/services/media/uploads.service';

const LONG_SIDE = 1920;
const QUALITY = 0.75;

type Photo = { uri: string; uploaded?: UploadedFile };

type Options = {
  maxImages?: number;
  context: UploadContext;
  /** The booking whose form it is: opened again, it gets what was picked while Android ended the app. */
  bookingId?: string;
  /** A counter of the screen: a pick that began under another value adds nothing any more. */
  selectionRevision?: { readonly current: number };
};

/** The photos that go with a form: added from the camera or the library, shrunk, and uploaded together. */
export function useImagePicker({
  maxImages = platformConfig.maxImagesPerBooking,
  context,
  bookingId,
  selectionRevision,
}: Options) {
  const formId = bookingId && `${context} ${bookingId}`;
  const [photos, setPhotos] = useState<readonly Photo[]>([]);
  const [isUploading, setIsUploading] = useState(false);
  // Two picks may end close together: room is counted on this list, not on the one last drawn.
  const latest = useRef<readonly Photo[]>([]);
  const upload = useRef<Promise<string[]> | null>(null);

  function change(next: readonly Photo[]): void {
    latest.current = next;
    setPhotos(next);
  }

  /** Whether the screen still wants what begins now. */
  function watchRevision(): () => boolean {
    const noted = selectionRevision?.current;
    return () => selectionRevision?.current === noted;
  }

  function tellLimit(): void {
    showAlert('Limit Reached', `Maximum ${maxImages} photos allowed.`);
  }

  async function pick(source: 'camera' | 'library'): Promise<void> {
    const isWanted = watchRevision();
    const picked = await pickPhotos(source, {
      formId,
      isWanted,
      limit: maxImages - latest.current.length,
    });
    if (typeof picked !== 'string') await take(picked, isWanted);
    else
      showAlert(
        'Permission Required',
        picked === 'no-camera'
          ? 'Camera access is needed to take photos.'
          : 'Photo library access is needed to select photos.',
      );
  }

  async function take(
    assets: readonly PickerAsset[] | null,
    isWanted: () => boolean,
  ): Promise<void> {
    if (!assets?.length || !isWanted()) return;
    const added: Photo[] = [];
    for (const asset of assets) {
      added.push({ uri: await shrink(asset) });
      if (!isWanted()) return;
    }
    const room = maxImages - latest.current.length;
    if (room <= 0) tellLimit();
    else change([...latest.current, ...added.slice(0, room)]);
  }

  const takeUpInterruptedPick = useEffectEvent(async () => {
    const pick = formId ? interruptedPick(formId) : null;
    if (pick) await take(await pick.take(), watchRevision());
  });
  useEffect(() => void takeUpInterruptedPick().catch(() => {}), []);

  function showPickerOptions(): void {
    if (latest.current.length >= maxImages) {
      tellLimit();
      return;
    }
    const isWanted = watchRevision();
    const choose = (source: 'camera' | 'library') => () => {
      if (isWanted()) pick(source).catch(() => showAlert('Photo not added', 'Please try again.'));
    };
    showAlert('Add Photo', 'Choose a source', [
      { text: 'Camera', onPress: choose('camera') },
      { text: 'Photo Library', onPress: choose('library') },
      { text: 'Cancel', style: 'cancel' },
    ]);
  }

  async function uploadRest(): Promise<string[]> {
    const waiting = latest.current.filter(({ uploaded }) => !uploaded);
    if (waiting.length > 0) {
      setIsUploading(true);
      try {
        const uris = waiting.map(({ uri }) => uri);
        const files = await uploadImages(uris, context);
        if (files.length < uris.length) throw new Error('Not all photos arrived. Try again.');
        // By photo, not by place: one may have been removed meanwhile.
        change(
          latest.current.map((photo) => {
            const uploaded = photo.uploaded ?? files[waiting.indexOf(photo)];
            return uploaded ? { ...photo, uploaded } : photo;
          }),
        );
      } catch (error) {
        showAlert('Upload Error', getErrorMessage(error, 'Upload failed'));
        throw error;
      } finally {
        setIsUploading(false);
      }
    }
    return latest.current.flatMap(({ uploaded }) => (uploaded ? [uploaded.url] : []));
  }

  return {
    localUris: photos.map(({ uri }) => uri),
    uploadedFiles: photos.flatMap(({ uploaded }) => (uploaded ? [uploaded] : [])),
    isUploading,
    pickFromGallery: () => pick('library'),
    pickFromCamera: () => pick('camera'),
    showPickerOptions,
    removeImage: (index: number) => change(latest.current.filter((_, place) => place !== index)),
    /** Uploads what isn't uploaded yet and gives the links of all photos, in order. */
    uploadAll(): Promise<string[]> {
      upload.current ??= uploadRest().finally(() => {
        upload.current = null;
      });
      return upload.current;
    },
    reset: () => change([]),
  };
}

/** Every photo becomes a JPEG, a large one a smaller JPEG. One that can't be read stays as it was picked. */
async function shrink({ uri, file, width = 0, height = 0 }: PickerAsset): Promise<string> {
  rememberPickedFile(uri, file);
  try {
    const photo = await openPhoto(uri);
    try {
      const side = width >= height ? 'width' : 'height';
      const isLarge = Math.max(width, height) > LONG_SIDE;
      const saved = await photo.save({ ...(isLarge && { [side]: LONG_SIDE }), quality: QUALITY });
      rememberPickedFile(saved.uri, saved.file);
      return saved.uri;
    } finally {
      photo.release();
    }
  } catch {
    return uri;
  }
}
