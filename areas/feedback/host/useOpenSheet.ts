import { useCallback, useEffect, useEffectEvent, useState } from 'react';

import type { FeedbackStatus } from '@/areas/feedback/host/useFeedbackStatus';
import type { Sheets } from '@/areas/feedback/host/useSheets';
import { openFeedbackPage } from '@/areas/feedback/SendFeedbackLink';
import type { VoiceFeedbackStatus } from '@/services/feedback/voice-feedback.types';
import { withinTime } from '@/utils/time-limit';

/** Whoever has pressed waits no longer to learn whether they may record. */
const LONGEST_LOOK_MS = 5000;

/** A screen that somebody wants to give feedback about, as a route pattern. */
export type Wish = { screen: string | null };

type Options = {
  feedback: FeedbackStatus;
  sheets: Sheets;
  /** No recording is open. */
  isIdle: () => boolean;
  /** Of somebody who has pressed already. */
  firstWish: Wish | null;
};

/** Opens the sheet where feedback starts. As long as nobody knows what the account may do, the service is asked first. */
export function useOpenSheet({ feedback, sheets, isIdle, firstWish }: Options) {
  const { status, refresh } = feedback;
  const { open } = sheets;
  const [waiting, setWaiting] = useState(firstWish);
  const isKnown = status !== null;

  const goOn = useEffectEvent(({ screen }: Wish, answer: VoiceFeedbackStatus | null) => {
    setWaiting(null);
    if (answer?.enabled) open({ kind: 'start', step: 'choose', screen });
    else if (answer?.writtenFeedbackOpen !== false) openFeedbackPage(screen);
  });
  useEffect(() => {
    if (!waiting) return undefined;
    let isOver = false;
    void withinTime(refresh(), LONGEST_LOOK_MS, null).then((answer) => {
      if (!isOver) goOn(waiting, answer);
    });
    return () => {
      isOver = true;
    };
  }, [waiting, refresh]);

  const openSheet = useCallback(
    (screen: string | null) => {
      if (!isIdle()) return;
      if (!isKnown) return setWaiting({ screen });
      open({ kind: 'start', step: 'choose', screen });
      void refresh();
    },
    [isIdle, isKnown, open, refresh],
  );
  return { openSheet, isOpening: waiting !== null };
}
