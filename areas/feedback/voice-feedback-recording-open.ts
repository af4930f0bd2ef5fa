export const VOICE_FEEDBACK_BUSY_COPY = 'Stop the feedback recording first to record a voice note.';

let isOpen = false;

/** Told by the tester feedback recorder, from the start of a recording until it has ended. */
export function setVoiceFeedbackRecordingOpen(open: boolean): void {
  isOpen = open;
}

/** There is one microphone: a voice note doesn't start while a feedback recording holds it. */
export function isVoiceFeedbackRecordingOpen(): boolean {
  return isOpen;
}
