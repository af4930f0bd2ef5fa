import type { View } from 'react-native';

import type { PictureSettings } from '../../platform/view-picture.types';

import { phoneFiles } from './files';

const STANDARD = {
  /** The phone can't draw it. */
  failure: null as Error | null,
  /** Bytes of a picture; 0 on a phone without room. */
  bytes: 900,
};

export const viewPictures = { ...STANDARD };
/** The sizes that were asked for, oldest first. */
export const drawnPictures: PictureSettings[] = [];

afterEach(() => {
  Object.assign(viewPictures, STANDARD);
  drawnPictures.length = 0;
});

export async function drawView(_view: View, settings: PictureSettings): Promise<string> {
  if (viewPictures.failure) throw viewPictures.failure;
  drawnPictures.push(settings);
  const uri = `file:///cache/ReactNative-snapshot-image-${drawnPictures.length}.jpg`;
  phoneFiles.set(uri, new Uint8Array(viewPictures.bytes).fill(1));
  return uri;
}

export async function forgetPicture(uri: string): Promise<void> {
  phoneFiles.delete(uri);
}
