import { readRecordedBytes } from '@/services/feedback/voice-feedback-files';
import {
  finishVoiceRecording,
  sendVoiceInteractionEvents,
  sendVoiceTimeline,
  uploadVoicePart,
  uploadVoiceScreenshot,
  voiceApiError,
  type VoiceApiFailure,
} from '@/services/feedback/voice-feedback.service';
import type {
  RecordedContent,
  VoiceItemOutcome,
  VoiceRecording,
  VoiceWork,
} from '@/services/feedback/voice-recording';
import { sha256Hex } from '@/utils/sha256-hex';

/** What the person who records has to hear of an upload. */
export type VoiceUploadNotice = 'gone' | 'server_full' | 'max_length';

export type VoiceUploadResult = {
  /** "later": it may work another time. "gone": the service doesn't have the recording (any more). */
  result: VoiceItemOutcome | 'later' | 'gone';
  notice?: VoiceUploadNotice;
  /** Nobody answered. */
  isOffline?: boolean;
};

type Options = {
  /** The largest file that the service takes, where it has said so. */
  maxBytes: number | null;
  /** Asked right before the call, since reading a file takes time. */
  maySend: () => boolean;
  finish?: { noReplay: boolean; timeoutMs: number };
};

/** Sends one piece of a recording and says what became of it. */
export async function sendVoiceWork(
  recording: VoiceRecording,
  work: VoiceWork,
  { maxBytes, maySend, finish }: Options,
): Promise<VoiceUploadResult> {
  const { recordingId } = recording;
  // Told before the file is read: a screenshot taken back from here on may still go out.
  if (work.kind === 'screenshot') work.item.wasSent = true;
  const file = 'item' in work ? await readFile(work.item, maxBytes) : null;
  if (typeof file === 'string') return { result: file };
  if (!maySend()) return { result: 'later' };
  try {
    if (work.kind === 'finish') await finishVoiceRecording(recordingId, work.finish, finish);
    else if (work.kind === 'events') await sendVoiceTimeline(recordingId, work.events);
    else if (work.kind === 'interactions')
      await sendVoiceInteractionEvents(recordingId, work.events);
    else if (work.kind === 'part' && file)
      await uploadVoicePart(recordingId, work.item.index, { ...work.item, ...file });
    else if (work.kind === 'screenshot' && file)
      await uploadVoiceScreenshot(recordingId, work.item.eventSeq, { ...work.item, ...file });
    return { result: 'acknowledged' };
  } catch (failure) {
    const answer = voiceApiError(failure);
    if (answer.code === 'event_missing' && isEventGone(recording, work))
      return { result: 'refused' };
    return resultOf(work.kind, answer);
  }
}

async function readFile(content: RecordedContent, maxBytes: number | null) {
  try {
    const bytes = await readRecordedBytes(content);
    if (!bytes) return 'lost';
    if (bytes.length === 0 || bytes.length > (maxBytes ?? Infinity)) return 'refused';
    return { bytes, sha256: await sha256Hex(bytes) };
  } catch {
    return 'later';
  }
}

const MISSING_EVENT_ANSWERS = 5;

/** A screenshot whose event never arrives would hold up everything behind it. */
function isEventGone({ interactions }: VoiceRecording, work: VoiceWork): boolean {
  if (work.kind !== 'screenshot') return false;
  const { item } = work;
  item.missingEventAnswers = (item.missingEventAnswers ?? 0) + 1;
  return (
    item.missingEventAnswers >= MISSING_EVENT_ANSWERS ||
    interactions.some(({ seq, outcome }) => seq === item.eventSeq && outcome === 'refused')
  );
}

/** Conflicts that pass by themselves. The last two are about screenshots, and say nothing good about a part. */
const PASSING_CONFLICTS = [
  'account_changed',
  'part_in_progress',
  'shot_in_progress',
  'event_missing',
];
const PASSING_CONFLICTS_OF_PART = PASSING_CONFLICTS.slice(0, 2);

export function resultOf(
  kind: VoiceWork['kind'],
  { status, code }: VoiceApiFailure,
): VoiceUploadResult {
  if (status === null) return { result: 'later', isOffline: true };
  if (status === 404) return { result: 'gone', notice: 'gone' };
  if (status === 507 && (kind === 'part' || kind === 'screenshot'))
    return { result: 'later', notice: 'server_full' };
  if (status === 422 && kind === 'part' && (code === 'max_length' || code === 'daily_limit'))
    return { result: 'refused', notice: 'max_length' };

  const conflicts = kind === 'part' ? PASSING_CONFLICTS_OF_PART : PASSING_CONFLICTS;
  const mayPass =
    status >= 500 ||
    [401, 408, 429].includes(status) ||
    (status === 409 && code !== null && conflicts.includes(code));
  return { result: mayPass ? 'later' : 'refused' };
}
