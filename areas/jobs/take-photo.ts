import { showAlert } from '@/platform/alerts';
import { getErrorMessage } from '@/services/http/error-message';
import type { PickOptions } from '@/services/media/pick-photos';
import { pickPhoto, shrinkPhoto } from '@/services/media/single-photo';

type Options = Pick<PickOptions, 'formId' | 'earlier' | 'typed'> & {
  /** It is there, and a slow phone takes a while to shrink it. */
  onTaken?: () => void;
};

/** A photo taken on the spot, made small for a weak connection. Null without one; whoever tapped is told why. */
export async function takePhoto({ onTaken, ...form }: Options = {}): Promise<string | null> {
  const photo = await pickPhoto('camera', { ...form, quality: 0.7 }).catch(() => 'closed' as const);
  if (photo === 'closed')
    return refuse('Camera unavailable', "Couldn't open the camera on this device.");
  if (typeof photo === 'string')
    return refuse('Camera permission', 'Allow camera access to add photos.');
  if (!photo) return null;
  onTaken?.();
  return shrinkPhoto(photo).catch((error) =>
    refuse('Photo not added', getErrorMessage(error, 'Please try again.')),
  );
}

function refuse(title: string, words: string): null {
  showAlert(title, words);
  return null;
}
