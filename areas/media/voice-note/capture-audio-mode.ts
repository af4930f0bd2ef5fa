import { setRecordingMode } from '@/platform/audio';

let owner: object | null = null;
let changes: Promise<void> = Promise.resolve();

/**
 * Switches the phone's sound session between recording and playing, one change after another. Only the recording that
 * switched it on last can switch it off, so an older one that ends late doesn't silence a newer one.
 */
export function changeCaptureAudioMode(token: object, on: boolean): Promise<void> {
  const change = changes.then(async () => {
    if (on) {
      owner = token;
      await setRecordingMode(true);
    } else if (owner === token) {
      await setRecordingMode(false);
      if (owner === token) owner = null;
    }
  });
  changes = change.catch(() => {});
  return change;
}
