import { showAlert } from '@/platform/alerts';
import { offersCamera } from '@/platform/photo-picker';
import type { PhotoSource } from '@/services/media/single-photo';

/** Where the photo comes from; without a camera there is nothing to ask. */
export function askForPhotoSource(title: string, choose: (source: PhotoSource) => void): void {
  if (!offersCamera) {
    choose('library');
    return;
  }
  showAlert(title, 'Choose a source', [
    { text: 'Camera', onPress: () => choose('camera') },
    { text: 'Photo library', onPress: () => choose('library') },
    { text: 'Cancel', style: 'cancel' },
  ]);
}
