import { showAlert } from '@/platform/alerts';
import { loadImagePicker } from '@/services/media/image-picker-loader';
import { rememberPickedAssets } from '@/services/media/picked-image';

const QUALITY = 0.7;

/** A photo taken on the spot; null without one, and whoever tapped knows why. */
export async function takePhoto(): Promise<string | null> {
  try {
    const camera = await loadImagePicker();
    if (!(await camera.requestCameraPermission())) {
      showAlert('Camera permission', 'Allow camera access to add photos.');
      return null;
    }
    const result = await camera.launchCamera({ quality: QUALITY });
    rememberPickedAssets(result);
    return result.assets?.[0]?.uri ?? null;
  } catch {
    showAlert('Camera unavailable', "Couldn't open the camera on this device.");
    return null;
  }
}
