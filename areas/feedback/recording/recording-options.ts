import { VOICE_FEEDBACK_BITS_PER_SECOND } from '@/areas/feedback/recording/voice-feedback-recorder';
import { HIGH_QUALITY_RECORDING, type RecordingSettings } from '@/platform/audio';
import { VOICE_RECORDING_OPTIONS } from '@/services/media/voice-capture';

/** Small files: a tester speaks for many minutes, and all of it has to get through. */
export const VOICE_FEEDBACK_RECORDING_OPTIONS: RecordingSettings = {
  ...HIGH_QUALITY_RECORDING,
  sampleRate: 22_050,
  numberOfChannels: 1,
  bitRate: VOICE_FEEDBACK_BITS_PER_SECOND,
  isMeteringEnabled: true,
};

/** For phones that can't record like that. */
export const VOICE_FEEDBACK_FALLBACK_OPTIONS: RecordingSettings = {
  ...VOICE_RECORDING_OPTIONS,
  isMeteringEnabled: true,
};
