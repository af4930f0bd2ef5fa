import { offersCamera, type CameraOptions, type PickerResult } from '@/platform/photo-picker';
import { loadImagePicker } from '@/services/media/image-picker-loader';

type CaptureResult = { status: 'denied' } | { status: 'done'; result: PickerResult };

/** Takes one photo, or tells that the camera may not be used. Closing the camera gives a cancelled result. */
export async function captureImageAsync(options: CameraOptions = {}): Promise<CaptureResult> {
  const picker = await loadImagePicker();
  if (!(await picker.requestCameraPermission())) return { status: 'denied' };
  return { status: 'done', result: await picker.launchCamera(options) };
}

export const isCameraCaptureAvailable = (): boolean => offersCamera;
