/** One photo for one place in a form: taken or chosen, shrunk, and uploaded at once. */
import type { PickerAsset } from '@/platform/photo-picker';
import {
  type ClosedSource,
  type PhotoSource,
  type PickOptions,
  pickPhotos,
} from '@/services/media/pick-photos';
import { rememberPickedFile } from '@/services/media/picked-image';
import { sizeRefusal } from '@/services/media/picked-media';
import { resizePhotoForUpload } from '@/services/media/resize-photo';
import { uploadImages, type UploadContext } from '@/services/media/uploads.service';

/** Null when the person changed their mind. */
export async function pickPhoto(
  source: PhotoSource,
  options: PickOptions,
): Promise<PickerAsset | ClosedSource | null> {
  const picked = await pickPhotos(source, options);
  return typeof picked === 'string' ? picked : (picked?.[0] ?? null);
}

/** The link to a photo of a size that a weak connection carries. An empty file is refused. */
export async function shrinkPhoto(asset: PickerAsset): Promise<string> {
  const refusal = sizeRefusal(asset, 'photo');
  if (refusal) throw new Error(refusal);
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
