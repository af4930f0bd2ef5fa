import { createHash, randomUUID } from 'node:crypto';

import type {
  VoiceConsentLine,
  VoiceFeedbackStatus,
  VoiceRecordingFinish,
} from '@/services/feedback/voice-feedback.types';

import { manilaDayOf } from './manila';
import { notFound, Refusal } from './routes';
import type { Account, World } from './world';

interface StoredFile {
  bytes: Buffer;
  type: string;
}

interface FeedbackRecording {
  id: string;
  /** The app's own id of the recording or note: the same again is the same one. */
  clientId: string;
  isNote: boolean;
  createdAt: string;
  isDeleted: boolean;
  areas: string[];
  parts: Map<number, StoredFile & { startMs: number; durationMs: number }>;
  /** By their numbers, each once. */
  timeline: Map<number, { seq: number; kind: string }>;
  interactions: Map<number, { seq: number; kind: string }>;
  screenshots: Map<number, StoredFile>;
  finish: VoiceRecordingFinish | null;
  text: string | null;
  /** The numbers under which the pictures of a note are expected. */
  pictureNumbers: number[];
}

/** What a tester has agreed to and recorded. The latest recording stands first. */
export interface FeedbackRecords {
  consentVersion: string | null;
  spokenLanguage: NonNullable<VoiceFeedbackStatus['spokenLanguage']> | null;
  recordings: FeedbackRecording[];
}

export const CONSENT_VERSION = 'vf-2';
/** A recording ends a moment after its time is up. */
const OVERRUN_MS = 5_000;

const LIMITS = {
  retentionDays: 90,
  partTargetSeconds: 30,
  partMaxSeconds: 45,
  partMaxBytes: 2 * 1024 * 1024,
  lateUploadDays: 30,
  maxScreenshots: 60,
  screenshotMaxBytes: 2 * 1024 * 1024,
  maxInteractionEvents: 12_000,
};

const CONSENT_LINES: VoiceConsentLine[] = [
  {
    key: 'voice',
    title: 'Your voice',
    body: 'We record what you say while the red bar shows, and nothing else.',
  },
  {
    key: 'screens',
    title: 'Your screens and taps',
    body: 'We note which screens you open and where you tap, never what you type.',
  },
  {
    key: 'screenshots',
    title: 'Screenshots',
    body: 'Only when you press Screenshot, and never on sign-in, code or payment screens.',
  },
  {
    key: 'keeping',
    title: 'How long we keep it',
    body: `${LIMITS.retentionDays} days. You can delete your recordings at any time.`,
  },
  { key: 'readers', title: 'Who hears it', body: 'Only the people who improve Dalvenora.' },
];

export function feedbackOf(world: World, { id }: Account): FeedbackRecords {
  const known = world.feedback.get(id);
  if (known) return known;
  const records: FeedbackRecords = { consentVersion: null, spokenLanguage: null, recordings: [] };
  world.feedback.set(id, records);
  return records;
}

export function statusOf(world: World, records: FeedbackRecords): VoiceFeedbackStatus {
  const { voiceFeedback, voiceMaxSeconds } = world.settings;
  return {
    ...LIMITS,
    enabled: voiceFeedback,
    consentVersion: CONSENT_VERSION,
    consented: records.consentVersion === CONSENT_VERSION,
    maxSeconds: voiceMaxSeconds,
    remainingSecondsToday: remainingSeconds(world, records),
    writtenFeedbackOpen: true,
    warnSeconds: Math.min(300, voiceMaxSeconds / 2),
    tapsEnabled: true,
    screenshotsEnabled: true,
    thinkAloudNudge: true,
    spokenLanguage: records.spokenLanguage,
    consentLines: CONSENT_LINES,
  };
}

const soundMs = ({ parts }: FeedbackRecording) =>
  [...parts.values()].reduce((sum, { durationMs }) => sum + durationMs, 0);

export function remainingSeconds(world: World, { recordings }: FeedbackRecords): number {
  const today = manilaDayOf(new Date().toISOString());
  const usedMs = recordings
    .filter(({ createdAt }) => manilaDayOf(createdAt) === today)
    .reduce((sum, recording) => sum + soundMs(recording), 0);
  return Math.max(0, world.settings.voiceDailySeconds - usedMs / 1000);
}

export function needConsent({ consentVersion }: FeedbackRecords): void {
  if (consentVersion !== CONSENT_VERSION)
    throw new Refusal(409, 'consent_required', 'Please agree to the recording notice first.');
}

export function needSpace(world: World, bytes = 0): void {
  const stored = [...world.feedback.values()]
    .flatMap(({ recordings }) => recordings)
    .flatMap(({ parts, screenshots }) => [...parts.values(), ...screenshots.values()])
    .reduce((sum, file) => sum + file.bytes.length, bytes);
  if (stored > world.settings.voiceStorageBytes)
    throw new Refusal(507, 'storage_full', 'The server is short of space.');
}

/** The recording or note that the app knows by this id; a new one the first time. */
export function recordingFor(
  { recordings }: FeedbackRecords,
  clientId: string,
  fields: Partial<FeedbackRecording>,
): FeedbackRecording {
  const known = recordings.find((recording) => recording.clientId === clientId);
  if (known) return known;
  const recording: FeedbackRecording = {
    id: randomUUID(),
    clientId,
    isNote: false,
    createdAt: new Date().toISOString(),
    isDeleted: false,
    areas: [],
    parts: new Map(),
    timeline: new Map(),
    interactions: new Map(),
    screenshots: new Map(),
    finish: null,
    text: null,
    pictureNumbers: [],
    ...fields,
  };
  recordings.unshift(recording);
  return recording;
}

export function heldRecording(
  { recordings }: FeedbackRecords,
  id: string | undefined,
): FeedbackRecording {
  const found = recordings.find((recording) => recording.id === id && !recording.isDeleted);
  if (!found) throw notFound('Recording');
  return found;
}

/** The length stays: deleting a recording gives nobody more time today. */
export function deleteRecording(recording: FeedbackRecording): void {
  recording.isDeleted = true;
  for (const part of recording.parts.values()) part.bytes = Buffer.alloc(0);
  recording.timeline.clear();
  recording.interactions.clear();
  recording.screenshots.clear();
  recording.text = null;
}

export function deleteAllRecordings({ recordings }: FeedbackRecords): number {
  const held = recordings.filter(({ isDeleted }) => !isDeleted);
  held.forEach(deleteRecording);
  return held.length;
}

/** Adds the events that are new. */
export function addEvents(
  known: Map<number, { seq: number; kind: string }>,
  events: readonly { seq: number; kind: string }[],
  most: number,
): { stored: number; dropped: number; nextSeq: number } {
  let stored = 0;
  for (const event of events) {
    if (known.has(event.seq) || known.size >= most) continue;
    known.set(event.seq, event);
    stored += 1;
  }
  return {
    stored,
    dropped: events.length - stored,
    nextSeq: Math.max(-1, ...known.keys()) + 1,
  };
}

/** Checks the bytes of a part or a picture against what the app says of them. */
export function readUpload(
  body: unknown,
  type: string | undefined,
  sha256: unknown,
  allowed: { types: string[]; maxBytes: number },
): StoredFile {
  if (!type || !allowed.types.includes(type))
    throw new Refusal(415, 'unsupported_type', 'This type is not supported.');
  if (!Buffer.isBuffer(body) || body.length === 0)
    throw new Refusal(400, 'empty_upload', 'There is nothing in this file.');
  if (body.length > allowed.maxBytes)
    throw new Refusal(413, 'too_large', 'This file is too large.');
  if (createHash('sha256').update(body).digest('hex') !== sha256)
    throw new Refusal(400, 'checksum_mismatch', 'This file did not arrive whole.');
  return { bytes: body, type };
}

const isSame = (one: StoredFile, other: StoredFile) => one.bytes.equals(other.bytes);

/** The same part may come any number of times. */
export function keepPart(
  world: World,
  records: FeedbackRecords,
  recording: FeedbackRecording,
  index: number,
  part: StoredFile & { startMs: number; durationMs: number },
): void {
  const known = recording.parts.get(index);
  if (known && isSame(known, part)) return;
  if (known) throw new Refusal(409, 'part_conflict', 'Another part has this number.');
  needSpace(world, part.bytes.length);
  const { voiceMaxSeconds } = world.settings;
  if (soundMs(recording) + part.durationMs > voiceMaxSeconds * 1000 + OVERRUN_MS)
    throw new Refusal(422, 'max_length', 'This recording is too long.');
  if (part.durationMs > remainingSeconds(world, records) * 1000 + OVERRUN_MS)
    throw new Refusal(422, 'daily_limit', "Today's recording time is used up.");
  recording.parts.set(index, part);
}

export function keepScreenshot(
  world: World,
  recording: FeedbackRecording,
  seq: number,
  picture: StoredFile,
): void {
  const isExpected = recording.isNote
    ? recording.pictureNumbers.includes(seq)
    : recording.interactions.get(seq)?.kind === 'screenshot';
  if (!isExpected) throw new Refusal(409, 'event_missing', 'This screenshot is not known yet.');
  const known = recording.screenshots.get(seq);
  if (known && isSame(known, picture)) return;
  if (known) throw new Refusal(409, 'shot_conflict', 'Another screenshot has this number.');
  if (recording.screenshots.size >= LIMITS.maxScreenshots)
    throw new Refusal(422, 'too_many_screenshots', 'There are too many screenshots.');
  needSpace(world, picture.bytes.length);
  recording.screenshots.set(seq, picture);
}

/** As the tester's own list shows it. */
export function summaryOf(recording: FeedbackRecording) {
  const { id, isNote, isDeleted, createdAt, areas, finish, parts, screenshots } = recording;
  const isOpen = !isNote && !finish;
  return {
    id,
    isNote,
    createdAt,
    areas,
    status: isDeleted ? 'deleted' : isOpen ? 'recording' : 'ready',
    durationMs: finish?.durationMs ?? soundMs(recording),
    screenshotCount: screenshots.size,
    partsReceived: parts.size,
    clientPartCount: finish?.partCount ?? null,
    missingIntervals: missingIntervals(recording),
  };
}

function missingIntervals(recording: FeedbackRecording): { fromMs: number; toMs: number }[] {
  const gaps: { fromMs: number; toMs: number }[] = [];
  let heardMs = 0;
  const parts = [...recording.parts.values()].sort((a, b) => a.startMs - b.startMs);
  const end = { startMs: recording.finish?.durationMs ?? 0, durationMs: 0 };
  for (const { startMs, durationMs } of [...parts, end]) {
    if (startMs > heardMs) gaps.push({ fromMs: heardMs, toMs: startMs });
    heardMs = Math.max(heardMs, startMs + durationMs);
  }
  return gaps;
}

export const uploadLimits = {
  part: { types: ['audio/mp4', 'audio/webm', 'audio/ogg'], maxBytes: LIMITS.partMaxBytes },
  screenshot: { types: ['image/jpeg', 'image/png'], maxBytes: LIMITS.screenshotMaxBytes },
  interactions: LIMITS.maxInteractionEvents,
  timeline: 3000,
};
