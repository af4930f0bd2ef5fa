import { useEffect, useRef, useState } from 'react';

import { emitTypingStart, emitTypingStop } from '@/services/realtime/socket.service';

const TYPING_START_INTERVAL_MS = 3000;
const TYPING_STOP_AFTER_MS = 2000;
const TYPING_LINE_TIMEOUT_MS = 6000;

type Timer = ReturnType<typeof setTimeout>;

/** Tells the other side that one is typing: again and again while it goes on, and once when it stops. */
export function useTypingSignals(conversationId: string): (text: string) => void {
  const lastStart = useRef<number | null>(null);
  const stopTimer = useRef<Timer>(undefined);
  useEffect(() => () => clearTimeout(stopTimer.current), []);

  function stop(): void {
    clearTimeout(stopTimer.current);
    lastStart.current = null;
    emitTypingStop(conversationId);
  }

  return (text) => {
    if (text === '') {
      stop();
      return;
    }
    const now = Date.now();
    if (lastStart.current === null || now - lastStart.current >= TYPING_START_INTERVAL_MS) {
      lastStart.current = now;
      emitTypingStart(conversationId);
    }
    clearTimeout(stopTimer.current);
    stopTimer.current = setTimeout(stop, TYPING_STOP_AFTER_MS);
  };
}

/** Whether the other side is typing. Their last word on it may get lost, so it holds for a few seconds only. */
export function useOtherSideTyping() {
  const [isTyping, setIsTyping] = useState(false);
  const timer = useRef<Timer>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  function hear(isStart: boolean): void {
    clearTimeout(timer.current);
    if (isStart) timer.current = setTimeout(() => setIsTyping(false), TYPING_LINE_TIMEOUT_MS);
    setIsTyping(isStart);
  }

  return { isTyping, hear };
}
