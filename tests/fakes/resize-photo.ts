import type { OpenedPhoto, PhotoChange, SavedPhoto } from '../../platform/resize-photo.types';
import { phoneFiles } from './files';

export type { OpenedPhoto, PhotoChange, SavedPhoto };

type Size = { width: number; height: number };

/** Photos that can be decoded, by their link. */
export const decodablePhotos = new Map<string, Size>();
/** How many decoded photos are in memory, and how often one was decoded. */
export const photoMemory = { held: 0, decoded: 0 };
/** Each photo takes a slow phone until then. */
export const slowPhone = { until: null as Promise<void> | null };

afterEach(() => {
  decodablePhotos.clear();
  Object.assign(photoMemory, { held: 0, decoded: 0 });
  slowPhone.until = null;
});

export async function openPhoto(uri: string): Promise<OpenedPhoto> {
  const photo = decodablePhotos.get(uri);
  if (!photo) throw new Error(`Cannot decode ${uri}`);
  photoMemory.held += 1;
  photoMemory.decoded += 1;
  await slowPhone.until;
  return {
    ...photo,
    async save({ crop = { ...photo, originX: 0, originY: 0 }, ...size }) {
      const scale = size.width ? size.width / crop.width : (size.height ?? 0) / crop.height || 1;
      const width = Math.round(size.width ?? crop.width * scale);
      const height = Math.round(size.height ?? crop.height * scale);
      const saved = `file:///cache/ImageManipulator/${phoneFiles.size}.jpg`;
      phoneFiles.set(saved, new Uint8Array(Math.ceil((width * height) / 10)));
      return { uri: saved, width, height };
    },
    release() {
      photoMemory.held -= 1;
    },
  };
}
