import type { CameraFacility } from './camera.types';

export type { CameraFacility, CameraHandle } from './camera.types';

export const loadCamera = (): Promise<CameraFacility> => import('./camera-preview');

/** Recordings stay in the page's memory, under a name that no picked file is given. */
export const isCameraRecording = (uri: string): boolean =>
  uri.startsWith('blob:') && uri.endsWith('#camera-recording.mp4');
