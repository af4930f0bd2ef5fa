export type PictureSettings = {
  /** Pixels. */
  width: number;
  height: number;
  /** From 0 to 1. */
  quality: number;
};
