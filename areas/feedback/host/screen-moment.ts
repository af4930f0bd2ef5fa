/** What the phone shows at this moment, as recordings and notes tell it. */
import type { RefObject } from 'react';
import { Appearance, Dimensions, type View } from 'react-native';
import { initialWindowMetrics } from 'react-native-safe-area-context';

import {
  captureVoiceScreenshot,
  type VoiceScreenshotResult,
} from '@/areas/feedback/recording/voice-screenshot';
import type { VoiceInteraction, VoiceViewport } from '@/services/feedback/voice-feedback.types';

const between = (least: number, most: number, value: number) =>
  Math.round(Math.min(most, Math.max(least, value)) * 100) / 100;

export function viewportNow(): VoiceViewport {
  const { width, height } = Dimensions.get('window');
  const whole = (size: number) => Math.max(1, Math.round(size));
  return { w: whole(width || 360), h: whole(height || 800), unit: 'dp' };
}

const pixelRatioNow = () => between(0.5, 8, Dimensions.get('window').scale || 1);

/** How the app is drawn, which tells the reader of a recording where on the screen its touches were. */
export function contextNow({ screenReader }: { screenReader: boolean }): VoiceInteraction {
  const viewport = viewportNow();
  const scheme = Appearance.getColorScheme();
  return {
    kind: 'context',
    viewport,
    pixelRatio: pixelRatioNow(),
    fontScale: between(0.5, 4, Dimensions.get('window').fontScale || 1),
    orientation: viewport.w > viewport.h ? 'landscape' : 'portrait',
    contentTop: 0,
    contentBottom: Math.max(0, Math.round(initialWindowMetrics?.insets.bottom ?? 0)),
    screenReader,
    colorScheme: scheme === 'light' || scheme === 'dark' ? scheme : 'unknown',
  };
}

type Target = {
  /** As `routePatternFromSegments` writes it. */
  route: string;
  /** The view around the app's screens. */
  contentView: RefObject<View | null>;
  /** Whether somebody may be typing on this screen. */
  keyboardOpen: boolean;
};

export function captureScreen({
  route,
  contentView,
  keyboardOpen,
}: Target): Promise<VoiceScreenshotResult> {
  const { w, h } = viewportNow();
  return captureVoiceScreenshot({
    route,
    keyboardOpen,
    pixelRatio: pixelRatioNow(),
    viewportWidthDp: w,
    viewportHeightDp: h,
    targetRef: contentView,
  });
}
