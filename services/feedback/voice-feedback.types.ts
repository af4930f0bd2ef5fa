import { z } from 'zod';

import {
  flag,
  id,
  lazy,
  list,
  number,
  record,
  texts,
  word,
  type RecordOf,
} from '@/utils/record-fields';
import { fieldsOf } from '@/utils/records';

export const SPOKEN_LANGUAGES = ['en', 'tl', 'ceb', 'other'] as const;
export type SpokenLanguage = (typeof SPOKEN_LANGUAGES)[number];
/** The half of the app that a screen belongs to. */
export type FeedbackArea = 'customer' | 'provider';

// What the service allows

/** The longest that the service ever takes a recording after it was made. It may say that it takes them for a shorter time. */
export const MOST_LATE_UPLOAD_DAYS = 90;

const positive = lazy(() => z.number().positive());
const positiveIfAny = lazy(() => positive().optional().catch(undefined));
const roundedIfAny = lazy(() => positive().transform(Math.round).optional().catch(undefined));
const flagIfAny = lazy(() => z.boolean().optional().catch(undefined));
const filled = lazy(() => z.string().trim().min(1));

const consentLine = lazy(() =>
  z.object({
    key: z.enum(['voice', 'screens', 'screenshots', 'keeping', 'readers']),
    title: filled(),
    body: filled(),
  }),
);
export type VoiceConsentLine = RecordOf<typeof consentLine>;

/** Unlike other records this one is read strictly: half a permission to record somebody is none. */
const openStatus = lazy(() =>
  z
    .object({
      /** Whether this account may record. While false, only `writtenFeedbackOpen` says anything. */
      enabled: z.boolean().refine((enabled) => enabled),
      consentVersion: filled(),
      consented: z.boolean().catch(false),
      retentionDays: positive().transform(Math.round),
      maxSeconds: positive(),
      remainingSecondsToday: z.number().transform((seconds) => Math.max(0, seconds)),
      partTargetSeconds: positive(),
      partMaxSeconds: positive(),
      partMaxBytes: positive(),
      writtenFeedbackOpen: flagIfAny(),
      warnSeconds: positiveIfAny(),
      /** How long the service still takes a recording after it was made. */
      lateUploadDays: positive()
        .transform((days) => Math.min(MOST_LATE_UPLOAD_DAYS, Math.round(days)))
        .optional()
        .catch(undefined),
      tapsEnabled: flagIfAny(),
      screenshotsEnabled: flagIfAny(),
      apiEventsEnabled: flagIfAny(),
      thinkAloudNudge: flagIfAny(),
      maxScreenshots: roundedIfAny(),
      screenshotMaxBytes: roundedIfAny(),
      maxInteractionEvents: roundedIfAny(),
      /** Null: the tester has chosen none; undefined: the service doesn't ask. */
      spokenLanguage: z.enum(SPOKEN_LANGUAGES).nullish().catch(undefined),
      /** All of the notice or none of it. */
      consentLines: z.array(consentLine()).optional().catch(undefined),
    })
    .refine((status) => status.partTargetSeconds <= status.partMaxSeconds),
);
export type VoiceFeedbackStatus = RecordOf<typeof openStatus>;

export function parseVoiceFeedbackStatus(data: unknown): VoiceFeedbackStatus {
  return (
    openStatus().safeParse(data).data ?? {
      enabled: false,
      consentVersion: '',
      consented: false,
      retentionDays: 0,
      maxSeconds: 0,
      remainingSecondsToday: 0,
      partTargetSeconds: 0,
      partMaxSeconds: 0,
      partMaxBytes: 0,
      writtenFeedbackOpen: flagIfAny().parse(fieldsOf(data).writtenFeedbackOpen),
    }
  );
}

// A recording

export type VoiceReviewer = {
  reviewerName?: string;
  reviewerPhone?: string;
  reviewerEmail?: string;
};

export type VoiceRecordingRequest = VoiceReviewer & {
  /** New for each start, a version-4 UUID. */
  clientRecordingId: string;
  area: FeedbackArea;
  consentVersion: string;
  appVersion: string;
  spokenLanguageHint?: SpokenLanguage | null;
  continuesRecordingId?: string | null;
};

export type VoiceRecordingStart = {
  id: string;
  limitSeconds: number | null;
  remainingSecondsToday: number | null;
};

export type VoiceEndedReason =
  'stopped' | 'max_length' | 'daily_limit' | 'server_full' | 'signed_out';

/** What closes a recording, and tells the service how much of it to expect. */
export type VoiceRecordingFinish = {
  endedReason: VoiceEndedReason;
  durationMs: number;
  partCount: number;
  /** Only when there are any. */
  screenshotCount?: number;
};

/** Events are numbered for each recording and each of the two kinds, from 0. */
type VoiceEventBase = {
  seq: number;
  /** Seconds of recorded sound before it, with one decimal. */
  t: number;
};

export type VoiceScreen = { area: FeedbackArea; route: string; routeQuery?: string | null };

export type VoiceTimelineEvent = VoiceEventBase &
  (
    | ({ kind: 'screen' } & VoiceScreen)
    | { kind: 'paused' | 'resumed' | 'app_hidden' | 'app_visible' | 'stopped' }
  );

export type VoiceViewport = { w: number; h: number; unit: 'dp' };

type VoiceTouch = {
  x: number;
  y: number;
  xDp: number;
  yDp: number;
  fromBottomDp: number;
  control: null;
  cx: null;
  cy: null;
  listIndex: null;
  scrollY: null;
  ui: 'app';
};

export type VoiceGesture =
  | ({ kind: 'tap' } & VoiceTouch)
  | ({ kind: 'long_press'; holdMs: number } & VoiceTouch)
  | {
      kind: 'swipe';
      dir: 'left' | 'right' | 'up' | 'down';
      dist: number;
      ms: number;
      x: number;
      y: number;
      ui: 'app';
    };

/** Why there is no screenshot. */
export type VoiceScreenshotFailure = 'blocked_screen' | 'keyboard_open' | 'unsupported' | 'failed';

/** What an interaction says, before it gets its number and time. */
export type VoiceInteraction =
  | VoiceGesture
  | {
      kind: 'context';
      viewport: VoiceViewport;
      pixelRatio: number;
      fontScale: number;
      orientation: 'landscape' | 'portrait';
      contentTop: 0;
      contentBottom: number;
      screenReader: boolean;
      colorScheme: 'light' | 'dark' | 'unknown';
    }
  | { kind: 'keyboard'; shown: boolean; heightDp: number }
  | { kind: 'mark'; reason: VoiceScreenshotFailure }
  | { kind: 'screenshot'; w: number; h: number; cropTopPx: number };

export type VoiceInteractionEvent = VoiceEventBase & {
  /** The number of the latest "screen" event, or null before the first. */
  visitSeq: number | null;
} & VoiceInteraction;

export type VoicePartMime = 'audio/mp4' | 'audio/webm' | 'audio/ogg';
export type VoiceScreenshotMime = 'image/jpeg' | 'image/png';

// A typed note

export type VoiceFeedbackNote = VoiceReviewer &
  VoiceScreen & {
    /** Kept for every further try to send the same note. */
    clientNoteId: string;
    text: string;
    appVersion?: string;
    viewport?: VoiceViewport;
    /** The attached picture of the screen. */
    screenshot?: { w: number; h: number; cropTopPx: number };
    attachments?: { w: number; h: number }[];
  };

// What the service holds of the tester

export const recordingSummary = lazy(() =>
  record({
    id: id(),
    status: word<'deleted' | 'recording'>(),
    isNote: flag(),
    durationMs: number(),
    areas: texts(),
    screenshotCount: number(),
    partsReceived: number(),
    clientPartCount: number(),
    /** Not empty when sound is missing. */
    missingIntervals: list(z.unknown()),
  }),
);
export type VoiceRecordingSummary = RecordOf<typeof recordingSummary>;

export type VoiceRecordingPage = {
  items: VoiceRecordingSummary[];
  page: number;
  pageSize: number;
  total: number;
};
