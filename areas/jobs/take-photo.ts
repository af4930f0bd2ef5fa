import { showAlert } from '@/platform/alerts';
import { rememberPickedFile } from '@/services/media/picked-image';
import { pickPhoto } from '@/services/media/single-photo';

/** A photo taken on the spot; null without one, and whoever tapped knows why. */
export async function takePhoto(): Promise<string | null> {
  try {
    const photo = await pickPhoto('camera', { quality: 0.7 });
    if (typeof photo === 'string') {
      showAlert('Camera permission', 'Allow camera access to add photos.');
      return null;
    }
    if (photo) rememberPickedFile(photo.uri, photo.file);
    return photo?.uri ?? null;
  } catch {
    showAlert('Camera unavailable', "Couldn't open the camera on this device.");
    return null;
  }
}
