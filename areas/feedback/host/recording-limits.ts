import { maxLengthStopCopy, VOICE_DAILY_LIMIT_STOP_COPY } from '@/areas/feedback/host/host-words';
import type { ShownRecording } from '@/areas/feedback/host/shown-recording';
import type {
  VoiceFeedbackStatus,
  VoiceRecordingStart,
} from '@/services/feedback/voice-feedback.types';

const VOICE_DEFAULT_WARN_SECONDS = 300;
const VOICE_MAX_INTERACTION_EVENTS = 12_000;
const MOST_SCREENSHOTS = 60;
const CHECK_MS = 250;

export type RecordingLimits = {
  /** The recording ends by itself after this much sound. */
  limitSeconds: number;
  limitReason: 'daily_limit' | 'max_length';
  /** From here on the tester sees how much time is left. */
  warnAtMs: number;
  maxInteractionEvents: number;
  maxScreenshots: number;
};

/** What the service said when the recording began goes before what it said earlier. */
export function limitsOf(
  status: VoiceFeedbackStatus,
  started: VoiceRecordingStart,
): RecordingLimits {
  const longest = started.limitSeconds ?? status.maxSeconds;
  const leftToday = started.remainingSecondsToday ?? status.remainingSecondsToday;
  const limitSeconds = Math.max(1, Math.min(longest, leftToday));
  const warnSeconds = status.warnSeconds ?? VOICE_DEFAULT_WARN_SECONDS;
  return {
    limitSeconds,
    limitReason: leftToday < longest ? 'daily_limit' : 'max_length',
    warnAtMs: Math.max(0, limitSeconds - warnSeconds) * 1000,
    maxInteractionEvents: status.maxInteractionEvents ?? VOICE_MAX_INTERACTION_EVENTS,
    maxScreenshots: status.maxScreenshots ?? MOST_SCREENSHOTS,
  };
}

type WatchOptions = {
  limits: RecordingLimits;
  shown: ShownRecording;
  getElapsedMs: () => number;
  /** With what the tester is told. */
  onReached: (notice: string) => void;
};

/** Warns that the time is running out, and says when it has. */
export class LimitWatch {
  private timer: ReturnType<typeof setInterval> | undefined;
  private isWarned = false;

  constructor(private readonly options: WatchOptions) {}

  watch(): void {
    this.rest();
    this.timer = setInterval(() => this.check(), CHECK_MS);
  }

  /** For a pause, which takes no time away, and for the end. */
  rest(): void {
    clearInterval(this.timer);
  }

  private check(): void {
    const { limits, shown, getElapsedMs, onReached } = this.options;
    const elapsedMs = getElapsedMs();
    const leftMs = limits.limitSeconds * 1000 - elapsedMs;
    if (leftMs <= 0) {
      const isDaily = limits.limitReason === 'daily_limit';
      onReached(isDaily ? VOICE_DAILY_LIMIT_STOP_COPY : maxLengthStopCopy(limits.limitSeconds));
    } else if (elapsedMs >= limits.warnAtMs) {
      shown.show({ minutesLeft: Math.ceil(leftMs / 60_000) });
      // Once: whoever has read it doesn't want it back.
      if (!this.isWarned) shown.show({ softWarningVisible: true });
      this.isWarned = true;
    }
  }
}
