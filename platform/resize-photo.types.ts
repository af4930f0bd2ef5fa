export type PhotoChange = {
  crop?: { originX: number; originY: number; width: number; height: number };
  /** Scales to this width or height; the other side follows. With both the shape may change. */
  width?: number;
  height?: number;
  /** JPEG quality from 0 to 1. */
  quality: number;
};

export type SavedPhoto = {
  uri: string;
  width: number;
  height: number;
  /** The bytes themselves, where a browser holds them. */
  file?: Blob;
};

export type OpenedPhoto = {
  /** As decoded, turned the right way up. */
  readonly width: number;
  readonly height: number;
  /** Crops, scales and writes a new JPEG file; the opened photo stays as it is. */
  save: (change: PhotoChange) => Promise<SavedPhoto>;
  /** Gives back the memory, which a large photo takes tens of megabytes of. */
  release: () => void;
};
