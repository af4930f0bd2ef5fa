import { documentDirectory } from '@/platform/files';
import type { VoiceFeedbackUploader } from '@/services/feedback/voice-feedback-upload.service';
import { openKeyValueStore } from '@/platform/key-value-store';
import { phoneFiles } from '@/tests/fakes/files';

const PART_MS = 30_000;

/** What a recorder leaves on the phone: a file in the recording's folder, and what the queue is told of it. */
export function recordedPart(recordingId: string, index: number, content = `part ${index}`) {
  const uri = fileOf(recordingId, `${index}.m4a`);
  phoneFiles.set(uri, Buffer.from(content));
  return {
    index,
    startMs: index * PART_MS,
    durationMs: PART_MS,
    mime: 'audio/mp4' as const,
    size: content.length,
    uri,
  };
}

export function takenScreenshot(recordingId: string, eventSeq: number) {
  const uri = fileOf(recordingId, `shot-${eventSeq}.jpg`);
  phoneFiles.set(uri, Buffer.from(`picture ${eventSeq}`));
  return { eventSeq, mime: 'image/jpeg' as const, size: 9, uri };
}

export const screenshotEvent = (seq: number) => ({
  seq,
  t: 1,
  visitSeq: 0,
  kind: 'screenshot' as const,
  w: 1080,
  h: 2340,
  cropTopPx: 0,
});

export const screenEvent = (seq: number) => ({
  seq,
  t: 0,
  kind: 'screen' as const,
  area: 'customer' as const,
  route: '/home',
});

export const finishOf = (partCount: number, screenshotCount?: number) => ({
  endedReason: 'stopped' as const,
  durationMs: partCount * PART_MS,
  partCount,
  screenshotCount,
});

/** A recording with everything: parts, a screen, a screenshot and its end. */
export function addWholeRecording(
  queue: VoiceFeedbackUploader,
  recordingId: string,
  partCount = 2,
): void {
  queue.track(recordingId);
  for (let index = 0; index < partCount; index += 1)
    queue.addPart(recordingId, recordedPart(recordingId, index));
  queue.addEvents(recordingId, [screenEvent(0)]);
  queue.addInteractionEvents(recordingId, [screenshotEvent(0)]);
  queue.addScreenshot(recordingId, takenScreenshot(recordingId, 0));
  queue.setFinish(recordingId, finishOf(partCount, 1));
}

const fileOf = (recordingId: string, name: string) =>
  `${documentDirectory()}voice-feedback/${recordingId}/${name}`;

export const filesOnPhone = () => [...phoneFiles.keys()];

const KEY = 'voice-feedback-queue:v1:';
const store = () => openKeyValueStore({ id: 'dalvenora-voice-feedback' });
export const storedQueue = (accountId: string) => store().getString(KEY + accountId);
export const storeQueue = (accountId: string, text: string) => store().set(KEY + accountId, text);
