/** Ends a recording and takes, or drops, what the microphone wrote. */
import type { AudioRecorder, Recording } from '@/platform/audio';
import { deleteFile, getFileInfo } from '@/platform/files';

const LOOK_MS = 100;
const MOST_LOOKS = 20;

export type RecordedSound = Recording & { size: number };

/** Some phones name the file, or fill it, only a moment after the end. Null when nothing was heard. */
export async function takeRecordedSound(
  recorder: AudioRecorder,
  isWanted = () => true,
): Promise<RecordedSound | null> {
  const hasHeard = await recorder.stop().catch(() => true);
  for (let look = 0; hasHeard; look += 1) {
    const recording = recorder.recording();
    const size = recording ? await sizeOf(recording) : 0;
    if (recording && size > 0) return { ...recording, size };
    if (look === MOST_LOOKS || !isWanted()) break;
    await new Promise<void>((resolve) => setTimeout(resolve, LOOK_MS));
  }
  await dropFile(recorder);
  return null;
}

export async function discardRecording(recorder: AudioRecorder): Promise<void> {
  await recorder.stop().catch(() => {});
  await dropFile(recorder);
  recorder.release();
}

async function sizeOf({ uri, file }: Recording): Promise<number> {
  if (file) return file.size;
  return getFileInfo(uri).then(
    ({ size }) => size,
    () => 0,
  );
}

async function dropFile(recorder: AudioRecorder): Promise<void> {
  const recording = recorder.recording();
  if (recording) await deleteFile(recording.uri).catch(() => {});
}
