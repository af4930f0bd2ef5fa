/**
 * For lists that may become long: what is added to one picture leaves room for the finger, and three screens on either side
 * outrun it.
 */
export const LONG_LIST = { maxToRenderPerBatch: 4, windowSize: 7 } as const;
