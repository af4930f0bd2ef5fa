import { isScreenshotBlockedRoute } from '@/areas/feedback/recording/screenshot-blocked-routes';
import type { VoiceScreenshotFailure } from '@/services/feedback/voice-feedback.types';

/** Pixels on the longer side. */
const LONGEST_SIDE = 1280;

type Moment = { route: string; keyboardOpen: boolean };

/** Why there can be no screenshot now, or null. */
export function precheckScreenshotCapture({
  route,
  keyboardOpen,
}: Moment): VoiceScreenshotFailure | null {
  if (isScreenshotBlockedRoute(route)) return 'blocked_screen';
  return keyboardOpen ? 'keyboard_open' : null;
}

export type ScreenshotWindow = {
  pixelRatio: number;
  viewportWidthDp: number;
  viewportHeightDp: number;
};

/** The size of the picture in pixels: that of the window, or smaller. */
export function computeScreenshotGeometry({
  pixelRatio,
  viewportWidthDp,
  viewportHeightDp,
}: ScreenshotWindow): { width: number; height: number } {
  const width = Math.max(1, Math.round(viewportWidthDp * pixelRatio));
  const height = Math.max(2, Math.round(viewportHeightDp * pixelRatio));
  const scale = Math.min(1, LONGEST_SIDE / Math.max(width, height));
  return {
    width: Math.max(1, Math.round(width * scale)),
    height: Math.max(2, Math.round(height * scale)),
  };
}
