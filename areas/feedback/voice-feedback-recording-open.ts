export const VOICE_FEEDBACK_BUSY_COPY = 'Stop the feedback recording first to record a voice note.';

let isOpen = false;

/** How to end each voice note that is being recorded. */
const voiceNotes = new Set<() => Promise<void>>();

/** For a voice note, as long as it is being recorded: `end` keeps what was said. Returns the function that takes it out. */
export function endForVoiceFeedback(end: () => Promise<void>): () => void {
  voiceNotes.add(end);
  return () => void voiceNotes.delete(end);
}

/** Settles when the microphone is free. */
export async function endVoiceNotes(): Promise<void> {
  await Promise.allSettled([...voiceNotes].map((end) => end()));
}

/** Told by the tester feedback recorder, from the start of a recording until it has ended. */
export function setVoiceFeedbackRecordingOpen(open: boolean): void {
  isOpen = open;
}

/** There is one microphone: a voice note doesn't start while a feedback recording holds it. */
export function isVoiceFeedbackRecordingOpen(): boolean {
  return isOpen;
}
