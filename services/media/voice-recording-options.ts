import { HIGH_QUALITY_RECORDING, type RecordingSettings } from '@/platform/audio';
import { VOICE_BITS_PER_SECOND } from '@/services/media/media-limits';

/** How voice notes are recorded. */
export const VOICE_RECORDING_OPTIONS: RecordingSettings = {
  ...HIGH_QUALITY_RECORDING,
  numberOfChannels: 1,
  bitRate: VOICE_BITS_PER_SECOND,
};
