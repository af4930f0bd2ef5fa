/** One photo for one place in a form: taken or chosen, shrunk, and uploaded at once. */
import type { CameraOptions, PickerAsset } from '@/platform/photo-picker';
import { loadImagePicker } from '@/services/media/image-picker-loader';
import { rememberPickedFile } from '@/services/media/picked-image';
import { resizePhotoForUpload } from '@/services/media/resize-photo';
import { uploadImages, type UploadContext } from '@/services/media/uploads.service';

const QUALITY = 0.8;

export type PhotoSource = 'camera' | 'library';
/** What the person gives no access to. */
export type ClosedSource = 'no-camera' | 'no-library';

type PickOptions = Pick<CameraOptions, 'cameraType'> & {
  /** Under which the photo is found again when Android ends the app behind its camera. */
  formId?: string;
  quality?: number;
  isWanted?: () => boolean;
};

/** Null when the person changed their mind. */
export async function pickPhoto(
  source: PhotoSource,
  { formId, cameraType, quality = QUALITY, isWanted = () => true }: PickOptions,
): Promise<PickerAsset | ClosedSource | null> {
  const picker = await loadImagePicker(formId);
  const isCamera = source === 'camera';
  const isAllowed = isCamera
    ? await picker.requestCameraPermission()
    : await picker.requestLibraryPermission();
  if (!isAllowed) return isCamera ? 'no-camera' : 'no-library';
  if (!isWanted()) return null;
  const { assets } = isCamera
    ? await picker.launchCamera({ quality, cameraType })
    : await picker.launchLibrary({ mediaType: 'images', quality });
  return assets?.[0] ?? null;
}

/** The link to a photo of a size that a weak connection carries. */
export async function shrinkPhoto(asset: PickerAsset): Promise<string> {
  rememberPickedFile(asset.uri, asset.file);
  const { uri, file } = await resizePhotoForUpload(asset);
  rememberPickedFile(uri, file);
  return uri;
}

/** Gives what the service knows the photo by. */
export async function uploadPhoto(
  uri: string,
  context: UploadContext,
  isWanted?: () => boolean,
): Promise<string> {
  const [uploaded] = await uploadImages([uri], context, isWanted);
  if (!uploaded?.url) throw new Error('Could not save photo. Please try again.');
  return uploaded.url;
}
