import type { CameraFacility } from './camera.types';
import { cacheDirectory } from './files';

export type { CameraFacility, CameraHandle } from './camera.types';

const FOLDER = 'Camera/';
const FILE_NAME = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}\.mp4$/i;

/** The camera's library is loaded by the first recorder, not with the app. */
export const loadCamera = (): Promise<CameraFacility> => import('./camera-preview');

/** Whether a link leads to a file that this camera wrote: a new name in a folder of its own. */
export function isCameraRecording(uri: string): boolean {
  const folder = cacheDirectory();
  if (!folder || !uri.startsWith(folder + FOLDER)) return false;
  return FILE_NAME.test(uri.slice(folder.length + FOLDER.length));
}
