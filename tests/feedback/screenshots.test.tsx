import type { View } from 'react-native';

import { captureVoiceScreenshot } from '@/areas/feedback/recording/voice-screenshot';
import { computeScreenshotGeometry } from '@/areas/feedback/recording/voice-screenshot-geometry';
import { phoneFiles } from '@/tests/fakes/files';
import { drawnPictures, viewPictures } from '@/tests/fakes/view-picture';

const request = {
  route: '/(tabs)/home',
  keyboardOpen: false,
  pixelRatio: 2,
  viewportWidthDp: 360,
  viewportHeightDp: 800,
  targetRef: { current: {} as View },
};

it('takes a picture of the app and leaves no file behind', async () => {
  expect(await captureVoiceScreenshot(request)).toEqual({
    ok: true,
    bytes: new Uint8Array(900).fill(1),
    mime: 'image/jpeg',
    width: 576,
    height: 1280,
    cropTopPx: 0,
  });
  expect(drawnPictures).toEqual([{ width: 576, height: 1280, quality: 0.78 }]);
  expect(phoneFiles.size).toBe(0);
});

it.each([
  ['blocked_screen', { route: '/provider/documents', keyboardOpen: true }, {}],
  ['keyboard_open', { keyboardOpen: true }, {}],
  ['unsupported', { targetRef: { current: null } }, {}],
  ['unsupported', { targetRef: undefined }, {}],
  ['failed', {}, { failure: new Error('No view found') }],
  ['failed', {}, { bytes: 0 }],
])('says "%s" for %j', async (reason, changes, phone) => {
  Object.assign(viewPictures, phone);
  expect(await captureVoiceScreenshot({ ...request, ...changes })).toEqual({ ok: false, reason });
  expect(phoneFiles.size).toBe(0);
  if (!('failure' in phone) && !('bytes' in phone)) expect(drawnPictures).toEqual([]);
});

it.each([
  [412, 915, 2.625, { width: 577, height: 1280 }],
  [360, 640, 1.5, { width: 540, height: 960 }],
  [1280, 800, 2, { width: 1280, height: 800 }],
  [1, 90_000, 1, { width: 1, height: 1280 }],
  [90_000, 1, 1, { width: 1280, height: 2 }],
])('draws a window of %d × %d dp at %d pixels per dp as %j', (w, h, pixelRatio, size) => {
  expect(
    computeScreenshotGeometry({ viewportWidthDp: w, viewportHeightDp: h, pixelRatio }),
  ).toEqual(size);
});
