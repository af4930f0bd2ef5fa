import { useCallback, useRef, useState } from 'react';

import {
  getVoiceFeedbackStatus,
  setVoiceFeedbackPreferences,
} from '@/services/feedback/voice-feedback.service';
import type { SpokenLanguage, VoiceFeedbackStatus } from '@/services/feedback/voice-feedback.types';

/** What the service allows this account, and the language that the tester speaks. */
export function useFeedbackStatus() {
  const [status, setStatus] = useState<VoiceFeedbackStatus | null>(null);
  const [language, setLanguage] = useState<SpokenLanguage | null>(null);
  const changes = useRef(0);

  /** Gives what was read, or null; a failure leaves what was known. */
  const refresh = useCallback(async (): Promise<VoiceFeedbackStatus | null> => {
    changes.current += 1;
    const change = changes.current;
    const answer = await getVoiceFeedbackStatus().catch(() => null);
    // An older answer knows less than a newer one, or than what the tester has just agreed to.
    if (answer && change === changes.current) {
      setStatus(answer);
      setLanguage((chosen) => chosen ?? answer.spokenLanguage ?? null);
    }
    return answer;
  }, []);

  function setConsented(consented: boolean): void {
    changes.current += 1;
    setStatus((known) => known && { ...known, consented });
  }

  function chooseLanguage(chosen: SpokenLanguage): void {
    setLanguage(chosen);
    // Only a wish: it also goes along with every recording.
    void setVoiceFeedbackPreferences(chosen).catch(() => {});
  }

  return { status, refresh, setConsented, language, chooseLanguage };
}

export type FeedbackStatus = ReturnType<typeof useFeedbackStatus>;
