import type { RefObject } from 'react';
import type { View } from 'react-native';

import {
  computeScreenshotGeometry,
  precheckScreenshotCapture,
  type ScreenshotWindow,
} from '@/areas/feedback/recording/voice-screenshot-geometry';
import { drawView, forgetPicture } from '@/platform/view-picture';
import { readRecordedBytes } from '@/services/feedback/voice-feedback-files';
import type { VoiceScreenshotFailure } from '@/services/feedback/voice-feedback.types';

const JPEG_QUALITY = 0.78;

type ScreenshotRequest = ScreenshotWindow & {
  /** As `routePatternFromSegments` writes it. */
  route: string;
  keyboardOpen: boolean;
  /** The view around the app's screens. */
  targetRef: RefObject<View | null> | undefined;
};

export type VoiceScreenshot = {
  bytes: Uint8Array;
  mime: 'image/jpeg';
  /** Pixels. */
  width: number;
  height: number;
  /** Nothing is cut off. */
  cropTopPx: 0;
};

export type VoiceScreenshotResult =
  ({ ok: true } & VoiceScreenshot) | { ok: false; reason: VoiceScreenshotFailure };

/** Takes a picture of the app itself, never of the phone's whole display. It leaves no file behind. */
export async function captureVoiceScreenshot(
  request: ScreenshotRequest,
): Promise<VoiceScreenshotResult> {
  const refusal = precheckScreenshotCapture(request);
  if (refusal) return { ok: false, reason: refusal };
  const view = request.targetRef?.current;
  if (!view) return { ok: false, reason: 'unsupported' };

  const size = computeScreenshotGeometry(request);
  const bytes = await pictureOf(view, size).catch(() => null);
  if (!bytes?.length) return { ok: false, reason: 'failed' };
  return { ok: true, bytes, mime: 'image/jpeg', ...size, cropTopPx: 0 };
}

async function pictureOf(
  view: View,
  size: { width: number; height: number },
): Promise<Uint8Array | null> {
  const uri = await drawView(view, { ...size, quality: JPEG_QUALITY });
  try {
    return await readRecordedBytes({ uri });
  } finally {
    await forgetPicture(uri).catch(() => {});
  }
}
