import type { View } from 'react-native';

import type { PictureSettings } from './view-picture.types';

/** The address holds the picture itself: a page has no files. */
export async function drawView(view: View, settings: PictureSettings): Promise<string> {
  const { captureRef } = await import('react-native-view-shot');
  return captureRef(view, { ...settings, format: 'jpg', result: 'data-uri' });
}

export async function forgetPicture(_uri: string): Promise<void> {}
