/** What everybody needs who records a voice: the settings, the phone's sound session, and the file at the end. */
import {
  HIGH_QUALITY_RECORDING,
  setRecordingMode,
  type AudioRecorder,
  type Recording,
  type RecordingSettings,
} from '@/platform/audio';
import { deleteFile, getFileInfo } from '@/platform/files';
import { VOICE_BITS_PER_SECOND } from '@/services/media/media-limits';
import { newTurns } from '@/utils/in-turn';

export const VOICE_RECORDING_OPTIONS: RecordingSettings = {
  ...HIGH_QUALITY_RECORDING,
  numberOfChannels: 1,
  bitRate: VOICE_BITS_PER_SECOND,
};

const REFUSALS = ['NotAllowedError', 'SecurityError', 'PermissionDeniedError'];

/** Whether the microphone failed because the app may not use it. */
export const isPermissionError = (error: unknown): boolean =>
  error instanceof Error && REFUSALS.includes(error.name);

let sessionOwner: object | null = null;
const changeInTurn = newTurns();

/**
 * Switches the phone's sound session between recording and playing, one change after another. Only the recording that
 * switched it on last can switch it off, so an older one that ends late doesn't silence a newer one.
 */
export function changeCaptureAudioMode(token: object, on: boolean): Promise<void> {
  return changeInTurn(async () => {
    if (on) {
      sessionOwner = token;
      await setRecordingMode(true);
    } else if (sessionOwner === token) {
      await setRecordingMode(false);
      if (sessionOwner === token) sessionOwner = null;
    }
  });
}

const LOOK_MS = 100;
const MOST_LOOKS = 20;

export type RecordedSound = Recording & { size: number };

/**
 * What a stopped recorder wrote, or null when there is no sound in it. Some phones name the file, or fill it, only a
 * moment after the end.
 */
export async function findRecordedSound(
  recorder: AudioRecorder,
  isWanted = () => true,
): Promise<RecordedSound | null> {
  for (let look = 0; ; look += 1) {
    const recording = recorder.recording();
    const size = recording ? await sizeOf(recording) : 0;
    if (recording && size > 0) return { ...recording, size };
    if (look === MOST_LOOKS || !isWanted()) break;
    await new Promise<void>((resolve) => setTimeout(resolve, LOOK_MS));
  }
  await deleteRecording(recorder);
  return null;
}

/** Ends a recording that nobody wants, and gives the microphone back. */
export async function discardRecording(recorder: AudioRecorder): Promise<void> {
  await recorder.stop().catch(() => {});
  await deleteRecording(recorder);
  recorder.release();
}

async function sizeOf({ uri, file }: Recording): Promise<number> {
  if (file) return file.size;
  return getFileInfo(uri).then(
    ({ size }) => size,
    () => 0,
  );
}

async function deleteRecording(recorder: AudioRecorder): Promise<void> {
  const recording = recorder.recording();
  if (recording) await deleteFile(recording.uri).catch(() => {});
}
