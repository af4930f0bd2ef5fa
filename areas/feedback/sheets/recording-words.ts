import type { VoiceRecordingSummary } from '@/services/feedback/voice-feedback.types';
import { counted, formatClock } from '@/utils/duration-format';

const formatRecordingDuration = (
  durationMs: number | null | undefined,
  isNote: boolean | null | undefined,
): string => (isNote ? 'Quick note' : formatClock(durationMs));

const AREA_NAMES: ReadonlyMap<string, string> = new Map([
  ['provider', 'Provider'],
  ['admin', 'Admin'],
]);

/** The parts of the app in which it was recorded. */
const formatRecordingArea = (areas: readonly string[] | null | undefined): string =>
  areas?.map((area) => AREA_NAMES.get(area) ?? 'Customer').join(', ') || 'App';

/** "Customer, Provider (2:05, 3 screenshots)" */
export function recordingTitle(recording: VoiceRecordingSummary): string {
  const { areas, durationMs, isNote, screenshotCount } = recording;
  const details = [formatRecordingDuration(durationMs, isNote)];
  if (screenshotCount) details.push(counted(screenshotCount, 'screenshot'));
  return `${formatRecordingArea(areas)} (${details.join(', ')})`;
}

export function recordingDeliveryLabel(recording: VoiceRecordingSummary): string {
  const { status, isNote, missingIntervals, clientPartCount, partsReceived } = recording;
  if (status === 'deleted') return 'Deleted';
  if (isNote) return 'Sent';
  if (status === 'recording') return 'Still uploading';
  const lacksParts =
    clientPartCount != null && partsReceived != null && partsReceived < clientPartCount;
  return missingIntervals?.length || lacksParts ? 'Missing part' : 'Sent';
}
