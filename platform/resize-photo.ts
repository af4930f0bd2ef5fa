import type { OpenedPhoto, PhotoChange } from './resize-photo.types';

/** Decodes a photo. The image tool is loaded by the first one, not with the app. */
export async function openPhoto(uri: string): Promise<OpenedPhoto> {
  const { ImageManipulator, SaveFormat } = await import('expo-image-manipulator');
  const decoding = ImageManipulator.manipulate(uri);
  const photo = await decoding.renderAsync().finally(() => decoding.release());
  return {
    width: photo.width,
    height: photo.height,
    async save({ crop, width, height, quality }: PhotoChange) {
      const work = ImageManipulator.manipulate(photo);
      try {
        if (crop) work.crop(crop);
        if (width || height) work.resize({ width, height });
        const changed = await work.renderAsync();
        try {
          return await changed.saveAsync({ format: SaveFormat.JPEG, compress: quality });
        } finally {
          changed.release();
        }
      } finally {
        work.release();
      }
    },
    release: () => photo.release(),
  };
}
