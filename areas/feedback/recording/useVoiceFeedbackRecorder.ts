import { useEffect, useLayoutEffect, useState } from 'react';

import {
  openVoicePartRecorder,
  type VoiceFeedbackRecorder,
  type VoiceRecorderSettings,
} from '@/areas/feedback/recording/voice-part-recorder';

export type {
  VoiceFeedbackRecorder,
  VoicePart,
  VoiceRecorderSettings,
} from '@/areas/feedback/recording/voice-part-recorder';

/** One recorder, the same for as long as the component is there. It touches the microphone only when it is asked to. */
export function useVoiceFeedbackRecorder(settings: VoiceRecorderSettings): VoiceFeedbackRecorder {
  const [{ recorder, configure, takeDown }] = useState(() => openVoicePartRecorder(settings));
  useLayoutEffect(() => configure(settings));
  useEffect(() => takeDown, [takeDown]);
  return recorder;
}
