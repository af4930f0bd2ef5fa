import type { VoiceUploadProgress } from '@/services/feedback/voice-upload-progress';
import { counted } from '@/utils/duration-format';

const VOICE_WAITING_FOR_INTERNET_COPY =
  'Waiting for internet. It will send by itself when Wi-Fi or data is back.';
const VOICE_UPLOAD_STORAGE_PROBLEM_COPY =
  'Upload status could not be saved on this device. Keep the app open; delivery is not confirmed.';

export const isFullySent = ({ outcome, pending, storage }: VoiceUploadProgress): boolean =>
  outcome === 'acknowledged' && !pending && storage !== 'failed';

/** How far a recording has come on its way to the service. */
export function uploadProgressText(progress: VoiceUploadProgress): string {
  const { outcome, pending, itemsTotal, itemsDone } = progress;
  if (outcome === 'deleted') return 'Recording deleted.';
  if (outcome === 'unavailable')
    return 'This recording is no longer available. Upload could not be confirmed.';
  if (progress.storage === 'failed') return VOICE_UPLOAD_STORAGE_PROBLEM_COPY;
  if (outcome === 'incomplete') return incompleteText(progress);
  if (!pending) {
    return outcome === 'acknowledged'
      ? 'Uploaded.'
      : 'Upload not confirmed. This device has no complete delivery receipt.';
  }
  if (progress.waitingForNetwork) return VOICE_WAITING_FOR_INTERNET_COPY;
  return itemsDone < itemsTotal ? `Sending ${itemsDone + 1} of ${itemsTotal}…` : 'Sending…';
}

function incompleteText(progress: VoiceUploadProgress): string {
  const { missingPartNumbers, pending } = progress;
  const reasons = [
    some(progress.partsRefused, 'audio part', 'refused'),
    some(progress.partsLost, 'audio part', 'missing or expired'),
    some(progress.screenshotsRefused, 'screenshot', 'refused'),
    some(progress.screenshotsLost, 'screenshot', 'missing or expired'),
    progress.eventsMissing > 0 && 'some screen events were not delivered',
    progress.interactionsMissing > 0 && 'some interaction events were not delivered',
    progress.finishMissing && 'completion was not confirmed',
  ].filter(Boolean);
  return [
    `Upload incomplete: ${reasons.join('; ') || 'some recorded audio was not confirmed'}.`,
    missingPartNumbers.length > 0 &&
      `Missing audio part numbers: ${missingPartNumbers.join(', ')}.`,
    pending && 'Other items are still uploading.',
    'Refused or lost items will not be retried. You can make a new recording or delete this one.',
  ]
    .filter(Boolean)
    .join(' ');
}

/** "1 audio part was refused", "2 screenshots are missing or expired"; nothing for none. */
function some(count: number, item: string, fate: 'refused' | 'missing or expired'): string | false {
  const [one, several] = fate === 'refused' ? ['was', 'were'] : ['is', 'are'];
  return count > 0 && `${counted(count, item)} ${count === 1 ? one : several} ${fate}`;
}
