import type { PickerAsset } from '@/platform/photo-picker';
import { openPhoto } from '@/platform/resize-photo';

const PHOTO_MAX_LONG_SIDE = 1600;
const PHOTO_RESIZE_QUALITY = 0.8;

const isWithinBounds = (width = 0, height = 0) =>
  width > 0 && height > 0 && Math.max(width, height) <= PHOTO_MAX_LONG_SIDE;

/**
 * Shrinks a large photo to a JPEG; a small one keeps its own file. A photo that can't be shrunk goes on as it was
 * picked: the check of its size decides then.
 */
export async function resizePhotoForUpload(asset: PickerAsset): Promise<PickerAsset> {
  if (isWithinBounds(asset.width, asset.height)) return asset;
  try {
    const photo = await openPhoto(asset.uri);
    try {
      const { width, height } = photo;
      if (!(width > 0 && height > 0) || isWithinBounds(width, height)) return asset;
      const side = width >= height ? 'width' : 'height';
      const saved = await photo.save({
        [side]: PHOTO_MAX_LONG_SIDE,
        quality: PHOTO_RESIZE_QUALITY,
      });
      if (!saved.uri) return asset;
      return {
        ...asset,
        ...saved,
        mimeType: 'image/jpeg',
        fileName: asset.fileName && jpegName(asset.fileName),
        fileSize: null,
      };
    } finally {
      photo.release();
    }
  } catch {
    return asset;
  }
}

function jpegName(name: string): string {
  const point = name.lastIndexOf('.');
  return `${point > 0 ? name.slice(0, point) : name}.jpg`;
}
