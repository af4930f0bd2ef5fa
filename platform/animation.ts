/** Opacity and transform animations run on the phone's own animation thread. */
export const NATIVE_ANIMATION = true;
