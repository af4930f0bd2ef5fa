import { useEffect, useState, type ReactNode } from 'react';

import { VoiceFeedbackHost } from '@/areas/feedback/host/VoiceFeedbackHost';
import {
  VOICE_FEEDBACK_UNAVAILABLE,
  VoiceFeedbackContext,
} from '@/areas/feedback/useVoiceFeedback';
import { useSignedInId } from '@/services/session/signed-in-account';

/** After a sign-in, or the start of the app. Until then the phone has enough to do with the first screen. */
export const FEEDBACK_STARTS_AFTER_MS = 3000;

/** Feedback for the whole app. The screens inside aren't drawn anew when something about it changes. */
export function VoiceFeedbackProvider({ children }: { children: ReactNode }) {
  const [feedback, setFeedback] = useState(VOICE_FEEDBACK_UNAVAILABLE);
  const accountId = useSignedInId();
  const [startedFor, setStartedFor] = useState<string | null>(null);

  useEffect(() => {
    if (!accountId) return undefined;
    const timer = setTimeout(() => setStartedFor(accountId), FEEDBACK_STARTS_AFTER_MS);
    return () => clearTimeout(timer);
  }, [accountId]);

  return (
    <VoiceFeedbackContext value={feedback}>
      {children}
      {accountId && accountId === startedFor ? (
        <VoiceFeedbackHost accountId={accountId} key={accountId} onChange={setFeedback} />
      ) : null}
    </VoiceFeedbackContext>
  );
}
