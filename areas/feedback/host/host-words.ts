import type { VoiceScreenshotFailure } from '@/services/feedback/voice-feedback.types';
import { counted } from '@/utils/duration-format';

export const VOICE_SWITCHED_OFF_COPY =
  'Voice feedback is switched off right now. You can write feedback instead.';
export const VOICE_DAILY_USED_COPY =
  "You have used today's recording time. Try again tomorrow, or write feedback instead.";
export const VOICE_SERVER_FULL_START_COPY =
  'The server is short of space right now. Try again later, or write feedback instead.';
export const VOICE_START_FAILED_COPY =
  'The recording could not start. Check your connection and try again.';
export const VOICE_START_LEFT_APP_COPY =
  'The recording did not start because you left the app. Try again.';
export const VOICE_CONSENT_FAILED_COPY =
  'Your answer could not be saved. Check your connection and try again.';

export const VOICE_SERVER_FULL_COPY =
  'The server is short of space. Your recording so far is saved.';
export const VOICE_DAILY_LIMIT_STOP_COPY =
  "Recording stopped because today's recording time is used up. Your recording is saved.";
export const VOICE_TOO_MANY_PAUSES_COPY =
  'This recording was paused too many times, so it was saved. Start a new one to go on.';
export const VOICE_GONE_COPY = 'This recording was deleted.';
export const VOICE_DELETE_FAILED_COPY =
  'The recording could not be deleted. Check your connection and try again.';

export const VOICE_SCREENSHOT_BLOCKED_SCREEN_COPY =
  'Screenshots are turned off on this screen to protect private details.';
const VOICE_SCREENSHOT_KEYBOARD_OPEN_COPY = 'Close the keyboard before taking a screenshot.';
const VOICE_SCREENSHOT_FAILED_COPY = 'The screenshot could not be taken.';

/** Why there is no picture of the screen. */
export function noScreenshotCopy(reason: VoiceScreenshotFailure): string {
  if (reason === 'blocked_screen') return VOICE_SCREENSHOT_BLOCKED_SCREEN_COPY;
  return reason === 'keyboard_open'
    ? VOICE_SCREENSHOT_KEYBOARD_OPEN_COPY
    : VOICE_SCREENSHOT_FAILED_COPY;
}

export const NOTE_FAILED_COPY = 'Your note could not be sent. Check your connection and try again.';
export const NOTICE_FAILED_COPY =
  'The feedback notice could not load. Try sending your note again.';
export const NOTES_OFF_COPY = 'Feedback notes are off right now. Try again later.';
export const NOTE_KEPT_COPY =
  'Your note is kept. Add pictures or screenshots again to include them.';
export const NOTE_KEPT_WITHOUT_PICTURES_COPY =
  'Your note is kept. Pictures and screenshots are off right now.';

export function maxLengthStopCopy(seconds: number): string {
  const minutes = Math.max(1, Math.round(seconds / 60));
  return `Recording stopped at ${counted(minutes, 'minute')} and saved.`;
}
