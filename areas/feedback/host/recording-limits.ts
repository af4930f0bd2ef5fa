import type {
  VoiceFeedbackStatus,
  VoiceRecordingStart,
} from '@/services/feedback/voice-feedback.types';

export const VOICE_DEFAULT_WARN_SECONDS = 300;
export const VOICE_MAX_INTERACTION_EVENTS = 12_000;
const MOST_SCREENSHOTS = 60;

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
