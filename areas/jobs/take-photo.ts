import { showAlert } from '@/platform/alerts';
import type { PickOptions } from '@/services/media/pick-photos';
import { pickPhoto, shrinkPhoto } from '@/services/media/single-photo';

/** A photo taken on the spot, made small for a weak connection. Null without one; whoever tapped is told why. */
export async function takePhoto(
  form: Pick<PickOptions, 'formId' | 'earlier'> = {},
): Promise<string | null> {
  try {
    const photo = await pickPhoto('camera', { ...form, quality: 0.7 });
    if (typeof photo === 'string') {
      showAlert('Camera permission', 'Allow camera access to add photos.');
      return null;
    }
    return photo && (await shrinkPhoto(photo));
  } catch {
    showAlert('Camera unavailable', "Couldn't open the camera on this device.");
    return null;
  }
}
