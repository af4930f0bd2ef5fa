import type { View } from 'react-native';

import type { PictureSettings } from './view-picture.types';

/** Draws a part of the app into a temporary JPEG file and gives its address. The tool is loaded by the first picture. */
export async function drawView(view: View, settings: PictureSettings): Promise<string> {
  const { captureRef } = await import('react-native-view-shot');
  return captureRef(view, { ...settings, format: 'jpg', result: 'tmpfile' });
}

export async function forgetPicture(uri: string): Promise<void> {
  const { releaseCapture } = await import('react-native-view-shot');
  releaseCapture(uri);
}
