import type { PickerAsset } from '@/platform/photo-picker';
import { openPhoto } from '@/platform/resize-photo';
import type { OpenedPhoto } from '@/platform/resize-photo.types';

const PHOTO_MAX_LONG_SIDE = 1600;
const PHOTO_RESIZE_QUALITY = 0.8;

/** Opens a photo for `work`, and gives back the memory that it takes. */
export async function withPhoto<Result>(
  uri: string,
  work: (photo: OpenedPhoto) => Promise<Result>,
): Promise<Result> {
  const photo = await openPhoto(uri);
  try {
    return await work(photo);
  } finally {
    photo.release();
  }
}

/** What brings a photo's longer side down to `most`; nothing for one that is no longer. */
export const fitting = (most: number, { width, height }: { width: number; height: number }) =>
  Math.max(width, height) > most ? { [width >= height ? 'width' : 'height']: most } : {};

const isWithinBounds = (width = 0, height = 0) =>
  width > 0 && height > 0 && Math.max(width, height) <= PHOTO_MAX_LONG_SIDE;

/**
 * Shrinks a large photo to a JPEG; a small one keeps its own file. A photo that can't be shrunk goes on as it was
 * picked: the check of its size decides then.
 */
export async function resizePhotoForUpload(asset: PickerAsset): Promise<PickerAsset> {
  if (isWithinBounds(asset.width, asset.height)) return asset;
  try {
    return await withPhoto(asset.uri, async (photo) => {
      const { width, height } = photo;
      if (!(width > 0 && height > 0) || isWithinBounds(width, height)) return asset;
      const saved = await photo.save({
        ...fitting(PHOTO_MAX_LONG_SIDE, photo),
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
    });
  } catch {
    return asset;
  }
}

function jpegName(name: string): string {
  const point = name.lastIndexOf('.');
  return `${point > 0 ? name.slice(0, point) : name}.jpg`;
}
