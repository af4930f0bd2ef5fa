import type { VoiceFeedbackPhase } from '@/areas/feedback/useVoiceFeedback';
import { counted, formatClock } from '@/utils/duration-format';

export const VOICE_THINK_ALOUD_COPY =
  'Say out loud what you are trying to do and anything that feels confusing.';
export const VOICE_PAUSED_AWAY_COPY =
  'Recording paused while you were away. Tap Resume to continue.';

const wholeMinutes = (minutes: number) => Math.max(1, Math.round(minutes));

/** "04:32", and "100:00" after an hour and more. */
const formatBarClock = (ms: number): string =>
  formatClock(Math.floor(ms / 1000) * 1000).padStart(5, '0');

const minutesLeftLabel = (minutes: number): string => `${wholeMinutes(minutes)} min left`;

export const voiceTimeLeftCopy = (minutes: number): string =>
  `${counted(wholeMinutes(minutes), 'minute')} left. The recording stops by itself and is saved when the time is up.`;

/** What the bar says of the recording, and what a screen reader says in its place. */
export function barStatus(
  phase: VoiceFeedbackPhase,
  elapsedMs: number,
  minutesLeft: number | null,
): { text: string; spoken: string } {
  if (phase === 'paused') return { text: 'Paused', spoken: 'Voice feedback paused' };
  if (phase === 'stopping')
    return { text: 'Saving…', spoken: 'Saving the voice feedback recording' };
  const clock = formatBarClock(elapsedMs);
  const left = minutesLeft === null ? null : minutesLeftLabel(minutesLeft);
  return {
    text: `Recording ${clock}${left ? ` · ${left}` : ''}`,
    spoken: `Voice feedback recording, ${clock}${left ? `, ${left}` : ''}`,
  };
}
