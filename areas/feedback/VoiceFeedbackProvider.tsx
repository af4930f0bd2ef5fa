import { useEffect, useState, type ReactNode } from 'react';

import type { Wish } from '@/areas/feedback/host/useOpenSheet';
import { VoiceFeedbackHost } from '@/areas/feedback/host/VoiceFeedbackHost';
import {
  VOICE_FEEDBACK_UNAVAILABLE,
  VoiceFeedbackContext,
  type VoiceFeedbackValue,
} from '@/areas/feedback/useVoiceFeedback';
import { forgetLeftRecordings } from '@/services/feedback/voice-queue';
import { useSignedInId } from '@/services/session/signed-in-account';

/** After a sign-in, or the start of the app. Until then the phone has enough to do with the first screen. */
export const FEEDBACK_STARTS_AFTER_MS = 3000;

/** Feedback for the whole app. The screens inside aren't drawn anew when something about it changes. */
export function VoiceFeedbackProvider({ children }: { children: ReactNode }) {
  const [feedback, setFeedback] = useState<VoiceFeedbackValue | null>(null);
  const accountId = useSignedInId();
  const [startedFor, setStartedFor] = useState<string | null>(null);
  const [firstWish, setFirstWish] = useState<Wish | null>(null);

  useEffect(() => {
    if (!accountId) return undefined;
    const timer = setTimeout(() => setStartedFor(accountId), FEEDBACK_STARTS_AFTER_MS);
    return () => {
      clearTimeout(timer);
      setFirstWish(null);
    };
  }, [accountId]);

  useEffect(() => {
    const timer = setTimeout(
      () => void forgetLeftRecordings().catch(() => {}),
      FEEDBACK_STARTS_AFTER_MS,
    );
    return () => clearTimeout(timer);
  }, []);

  const notStarted: VoiceFeedbackValue = {
    ...VOICE_FEEDBACK_UNAVAILABLE,
    available: null,
    openSheet: (screen) => {
      setFirstWish({ screen });
      setStartedFor(accountId);
    },
  };

  return (
    <VoiceFeedbackContext value={feedback ?? (accountId ? notStarted : VOICE_FEEDBACK_UNAVAILABLE)}>
      {children}
      {accountId && accountId === startedFor ? (
        <VoiceFeedbackHost
          accountId={accountId}
          firstWish={firstWish}
          key={accountId}
          onChange={setFeedback}
        />
      ) : null}
    </VoiceFeedbackContext>
  );
}
