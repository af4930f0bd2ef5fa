import type { PickerAsset } from '@/platform/photo-picker';
import { rememberPickedFile } from '@/services/media/picked-image';
import { sizeRefusal } from '@/services/media/picked-media';
import { withPhoto } from '@/services/media/resize-photo';

const AVATAR_OUTPUT_PX = 512;
const AVATAR_JPEG_QUALITY = 0.85;

/** The largest square in the middle of a picture. */
export function computeSquareCenterCrop(width: number, height: number) {
  const w = Math.max(1, Math.floor(width));
  const h = Math.max(1, Math.floor(height));
  const side = Math.min(w, h);
  return {
    originX: Math.floor((w - side) / 2),
    originY: Math.floor((h - side) / 2),
    width: side,
    height: side,
  };
}

type Portrait = { uri: string; width: number; height: number };

/** Cuts a picked photo to a small square. One that can't be opened is sent as it was picked, unless it is empty. */
export async function standardizeAvatarPortrait(asset: PickerAsset): Promise<Portrait> {
  const refusal = sizeRefusal(asset, 'photo');
  if (refusal) throw new Error(refusal);
  rememberPickedFile(asset.uri, asset.file);
  try {
    // Its size as decoded: the picker may not know it, or mean the photo before it was turned upright.
    const { file, ...portrait } = await withPhoto(asset.uri, (photo) =>
      photo.save({
        crop: computeSquareCenterCrop(photo.width, photo.height),
        width: AVATAR_OUTPUT_PX,
        height: AVATAR_OUTPUT_PX,
        quality: AVATAR_JPEG_QUALITY,
      }),
    );
    rememberPickedFile(portrait.uri, file);
    return portrait;
  } catch {
    const { uri, width, height } = asset;
    return { uri, width: width || AVATAR_OUTPUT_PX, height: height || AVATAR_OUTPUT_PX };
  }
}
