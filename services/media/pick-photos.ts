import type { CameraOptions, PickerAsset } from '@/platform/photo-picker';
import { loadImagePicker } from '@/services/media/image-picker-loader';

const QUALITY = 0.8;

export type PhotoSource = 'camera' | 'library';
/** What the person gives no access to. */
export type ClosedSource = 'no-camera' | 'no-library';

export type PickOptions = CameraOptions & {
  /** Under which the photos are found again when Android ends the app behind its camera. */
  formId?: string;
  /** Links to the photos that the form holds already: they are found again with the new ones. */
  earlier?: readonly string[];
  /** What is typed in it, which is found again too. */
  typed?: unknown;
  /** Asked once access is given. */
  isWanted?: () => boolean;
};

/** Asks for access, then for photos: one of the camera, or up to `limit` of the library. Null without any. */
export async function pickPhotos(
  source: PhotoSource,
  {
    formId,
    earlier,
    typed,
    isWanted = () => true,
    limit = 1,
    ...options
  }: PickOptions & { limit?: number },
): Promise<PickerAsset[] | ClosedSource | null> {
  const picker = await loadImagePicker(formId, earlier, typed);
  const isCamera = source === 'camera';
  const isAllowed = isCamera
    ? await picker.requestCameraPermission()
    : await picker.requestLibraryPermission();
  if (!isAllowed) return isCamera ? 'no-camera' : 'no-library';
  if (!isWanted()) return null;
  const picture = { quality: QUALITY, ...options };
  const { assets } = isCamera
    ? await picker.launchCamera(picture)
    : await picker.launchLibrary({ ...picture, mediaType: 'images', selectionLimit: limit });
  return assets;
}

type VideoOptions = Pick<PickOptions, 'formId' | 'typed' | 'isWanted'> & { maxSeconds?: number };

/** One video of the library. Null when the person changed their mind. */
export async function pickVideo({
  formId,
  typed,
  isWanted = () => true,
  maxSeconds,
}: VideoOptions): Promise<PickerAsset | 'no-library' | null> {
  const picker = await loadImagePicker(formId, [], typed);
  if (!(await picker.requestLibraryPermission())) return 'no-library';
  if (!isWanted()) return null;
  const { assets } = await picker.launchLibrary({
    mediaType: 'videos',
    videoMaxSeconds: maxSeconds,
    quality: 1,
  });
  return assets?.[0] ?? null;
}
