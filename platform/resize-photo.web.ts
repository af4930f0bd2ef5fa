import { linkBlob } from './blob-link';
import type { OpenedPhoto, PhotoChange } from './resize-photo.types';

export async function openPhoto(uri: string): Promise<OpenedPhoto> {
  const photo = await createImageBitmap(await (await fetch(uri)).blob());
  return {
    width: photo.width,
    height: photo.height,
    async save({ crop, quality, ...size }: PhotoChange) {
      const part = crop ?? { originX: 0, originY: 0, width: photo.width, height: photo.height };
      const scale = (size.width ?? size.height ?? 0) / (size.width ? part.width : part.height) || 1;
      const canvas = Object.assign(document.createElement('canvas'), {
        width: Math.round(size.width ?? part.width * scale),
        height: Math.round(size.height ?? part.height * scale),
      });
      const { width, height } = canvas;
      const drawing = canvas.getContext('2d');
      drawing?.drawImage(
        photo,
        ...([part.originX, part.originY, part.width, part.height] as const),
        ...([0, 0, width, height] as const),
      );
      const file = await new Promise<Blob | null>((resolve) =>
        canvas.toBlob(resolve, 'image/jpeg', quality),
      );
      if (!file) throw new Error('The photo could not be written.');
      return { uri: linkBlob(file, 'photo.jpg'), width, height, file };
    },
    release: () => photo.close(),
  };
}
