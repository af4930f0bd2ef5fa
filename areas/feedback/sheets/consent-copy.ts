/** What a tester agrees to before the microphone goes on. */
import type { VoiceConsentLine } from '@/services/feedback/voice-feedback.types';
import { counted } from '@/utils/duration-format';

const keptFor = (retentionDays: number) => counted(Math.max(1, Math.round(retentionDays)), 'day');

export const voiceConsentLine = (retentionDays: number): string =>
  `Your voice and the screens you open are recorded so our team can improve Dalvenora, and kept for ${keptFor(retentionDays)}.`;

/** Stands in for the service's own lines when it sends none. */
export const defaultVoiceConsentLines = (retentionDays: number): VoiceConsentLine[] => [
  {
    key: 'voice',
    title: 'Your voice while the red bar shows',
    body: 'Audio is recorded in short parts, and only while you record. Pause or stop any time; it pauses by itself when you leave the app.',
  },
  {
    key: 'screens',
    title: 'Which screens and buttons you use',
    body: 'We record the name of the screen, where you tap or swipe, and whether the keyboard is open. Never what you type into a field.',
  },
  {
    key: 'screenshots',
    title: 'Screenshots only when you tap Screenshot',
    body: 'A screenshot is taken only when you tap the Screenshot button or add one to a note. Never on sign-in, verification-code, payment or ID screens, and never while the keyboard is open.',
  },
  {
    key: 'keeping',
    title: `Kept for ${keptFor(retentionDays)}, and you can delete any time`,
    body: `Recordings are deleted by themselves after ${keptFor(retentionDays)}. In My recordings you can delete one recording, delete all of them, or withdraw your consent.`,
  },
  {
    key: 'readers',
    title: 'Who listens and reads',
    body: "Your voice is turned into text on Dalvenora's own server. Only the Dalvenora product team and AI tools working for Dalvenora read or listen, to improve the app.",
  },
];

export const voiceConsentDetails = (retentionDays: number): string[] => [
  'We record your voice while the red dot shows, and the name of each screen you open. Not what you type, not your photos, not other apps.',
  "Your voice is turned into text on Dalvenora's own server. The Dalvenora team listens to it and reads it, and AI tools working for Dalvenora help to read and sort the text.",
  `It is kept for ${keptFor(retentionDays)}, then deleted. You can delete a recording right after it stops, or ask the person who invited you to delete everything.`,
  'Pause or stop any time with the red bar. Recording pauses by itself when you leave the app.',
  "Please do not say card numbers, passwords or other people's private details.",
];
