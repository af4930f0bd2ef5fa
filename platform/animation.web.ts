/** A browser has no separate animation driver; asking for one only logs a warning. */
export const NATIVE_ANIMATION = false;
