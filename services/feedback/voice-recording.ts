/** What the upload queue holds of a recording, and the questions that it asks about one. */
import type {
  VoicePartMime,
  VoiceRecordingFinish,
  VoiceScreenshotMime,
} from '@/services/feedback/voice-feedback.types';

/** How an item ended. "lost": its bytes are gone from the phone. */
export type VoiceItemOutcome = 'acknowledged' | 'refused' | 'lost';

/** None while it waits. */
type Outcome = { outcome?: VoiceItemOutcome };

/** Where the sound or the picture is. Without any of these it is lost. */
export type RecordedContent = Outcome & {
  uri?: string;
  /** In a browser, which has no files: the sound, for as long as the page is open. */
  blob?: Blob;
  /** A picture that couldn't be written to a file. */
  bytes?: Uint8Array;
};

export type QueuedVoicePart = Omit<RecordedContent, 'bytes'> & {
  /** From 0, without gaps. */
  index: number;
  /** How much sound of the recording is in the parts before it. */
  startMs: number;
  durationMs: number;
  mime: VoicePartMime;
  size: number;
};

export type QueuedVoiceScreenshot = Omit<RecordedContent, 'blob'> & {
  /** The number of its "screenshot" interaction. */
  eventSeq: number;
  mime: VoiceScreenshotMime;
  size: number;
  /** The service may have it, whatever was heard back. */
  wasSent?: boolean;
  /** How often the service said that it doesn't know the event. */
  missingEventAnswers?: number;
};

/** A timeline event or an interaction, with the fields of its kind while it waits. */
export type QueuedVoiceEvent = Outcome & { seq: number; t: number; kind: string };

export type VoiceRecording = {
  recordingId: string;
  createdAt: number;
  parts: QueuedVoicePart[];
  /** The timeline. Of both kinds of events, those that arrived are forgotten. */
  events: QueuedVoiceEvent[];
  interactions: QueuedVoiceEvent[];
  screenshots: QueuedVoiceScreenshot[];
  /** Null until the recording has ended. */
  finish: VoiceRecordingFinish | null;
  finishOutcome?: VoiceItemOutcome;
  /** The queue can't vouch that it holds the whole recording. */
  unverified: boolean;
  /** Why nothing more of it is sent: deleted by the tester, unknown to the service, or kept for too long. */
  terminal?: 'deleted' | 'unavailable' | 'expired';
  /** Screenshots that were taken back when the service may have had them already. */
  withdrawn: number[];
  /** Files that aren't needed any more. */
  cleanup: string[];
};

/** For an event that won't be sent: where the tester was is nobody's business any more. */
export const withoutDetails = ({ seq, t, kind, outcome }: QueuedVoiceEvent): QueuedVoiceEvent => ({
  seq,
  t,
  kind,
  outcome,
});

export const isWaiting = ({ outcome }: Outcome): boolean => !outcome;

const hasWaitingItems = ({ parts, events, interactions, screenshots }: VoiceRecording) =>
  [parts, events, interactions, screenshots].some((items) => items.some(isWaiting));

export const hasPendingWork = (recording: VoiceRecording): boolean =>
  !recording.terminal &&
  (hasWaitingItems(recording) || (recording.finish !== null && !recording.finishOutcome));

/** Nothing of it waits, and its end was told. */
export const isDelivered = (recording: VoiceRecording): boolean =>
  !!recording.finishOutcome && !hasPendingWork(recording);

/** All is sent or given up, also the files and the pictures at the service that had to go. */
export const isSettled = (recording: VoiceRecording): boolean =>
  recording.cleanup.length === 0 &&
  recording.withdrawn.length === 0 &&
  (!!recording.terminal || isDelivered(recording));

/** What can be sent next, in the order in which the service needs it. */
export type VoiceWork =
  | { kind: 'part'; item: QueuedVoicePart }
  | { kind: 'events' | 'interactions'; events: QueuedVoiceEvent[] }
  | { kind: 'screenshot'; item: QueuedVoiceScreenshot }
  | { kind: 'finish'; finish: VoiceRecordingFinish };

const BATCH = 200;

export function nextWorkOf(recording: VoiceRecording): VoiceWork | null {
  if (!hasPendingWork(recording)) return null;
  const part = recording.parts.find(isWaiting);
  if (part) return { kind: 'part', item: part };
  for (const kind of ['events', 'interactions'] as const) {
    const events = recording[kind].filter(isWaiting).slice(0, BATCH);
    if (events.length > 0) return { kind, events };
  }
  const screenshot = recording.screenshots.find(isWaiting);
  if (screenshot) return { kind: 'screenshot', item: screenshot };
  return recording.finish && { kind: 'finish', finish: recording.finish };
}

/** Writes down how a piece of work ended. */
export function settleWork(
  recording: VoiceRecording,
  work: VoiceWork,
  outcome: VoiceItemOutcome,
): void {
  if (work.kind === 'finish') {
    // The end may have been told anew meanwhile.
    if (recording.finish === work.finish) recording.finishOutcome = outcome;
  } else if ('item' in work) {
    work.item.outcome = outcome;
  } else {
    recording[work.kind] = recording[work.kind].flatMap((event) => {
      if (!work.events.includes(event)) return [event];
      return outcome === 'acknowledged' ? [] : [withoutDetails({ ...event, outcome })];
    });
  }
}
