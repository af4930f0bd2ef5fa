/** Smallest width and height of anything a person taps. */
export const MIN_TOUCH_TARGET = 44;
