import { setRecordingMode } from '@/platform/audio';
import { newTurns } from '@/utils/in-turn';

let owner: object | null = null;
const inTurn = newTurns();

/**
 * Switches the phone's sound session between recording and playing, one change after another. Only the recording that
 * switched it on last can switch it off, so an older one that ends late doesn't silence a newer one.
 */
export function changeCaptureAudioMode(token: object, on: boolean): Promise<void> {
  return inTurn(async () => {
    if (on) {
      owner = token;
      await setRecordingMode(true);
    } else if (owner === token) {
      await setRecordingMode(false);
      if (owner === token) owner = null;
    }
  });
}
