/**
 * For lists that may become long: little is added to one picture, which leaves room for the finger, but often enough that
 * a quick flick doesn't outrun it.
 */
export const LONG_LIST = {
  maxToRenderPerBatch: 4,
  updateCellsBatchingPeriod: 16,
  windowSize: 7,
} as const;
