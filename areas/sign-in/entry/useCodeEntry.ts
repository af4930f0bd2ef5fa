import { useRef, useState } from 'react';

import { signInErrorMessage } from '@/areas/sign-in/sign-in-copy';
import { useSignInPress } from '@/areas/sign-in/useSignInPress';
import { isLostAnswer } from '@/services/http/lost-answer';
import { showToast } from '@/services/toast.service';

const MESSAGES = {
  expired: '',
  failed: "That code didn't work. Try again.",
  sendFailed: "We couldn't send the code. Try again.",
};

type CodeEntryOptions = {
  /** The number or address. */
  sentTo: string | null;
  length: number;
  /** For codes whose end is known. */
  hasExpired?: () => boolean;
  /** Checks a full code and leads on. */
  check: (code: string) => Promise<void>;
  canResend: () => boolean;
  /** Has another code sent and gives the words that tell the person so; null where the screen shows it anyway. */
  resend: () => Promise<string | null>;
  messages?: Partial<typeof MESSAGES>;
  /** Words a failure where sentences of its own exist for it. */
  explain?: (failure: unknown, fallback: string) => string;
  /** A failed sending is told apart from a wrong code, and stays until the next one. */
  hasOwnSendError?: boolean;
};

/** A typed code from its first digit to the answer: checked once when it is full, emptied when the service refused it. */
export function useCodeEntry({
  sentTo,
  length,
  hasExpired = () => false,
  check,
  canResend,
  resend,
  messages,
  explain = signInErrorMessage,
  hasOwnSendError = false,
}: CodeEntryOptions) {
  const words = { ...MESSAGES, ...messages };
  const [code, setCode] = useState('');
  const [error, setError] = useState('');
  const [sendError, setSendError] = useState('');
  const tellSendError = hasOwnSendError ? setSendError : setError;
  /** A right code is used up, and the screen on its way out. */
  const isOver = useRef(false);

  const checking = useSignInPress({
    what: `code for ${sentTo}`,
    send: async (entered: string) => {
      await check(entered);
      isOver.current = true;
    },
    failed: words.failed,
    explain,
    tell(reason, failure) {
      setError(reason);
      if (!isLostAnswer(failure)) setCode('');
    },
  });

  const submit = (entered: string) => {
    if (entered.length !== length || checking.isBusy || isOver.current) return;
    setError(hasExpired() ? words.expired : '');
    if (!hasExpired()) checking.press(entered);
  };

  const sending = useSignInPress({
    what: `another code for ${sentTo}`,
    send: (send: () => Promise<string | null>) => send(),
    onDone(news) {
      if (news) showToast(news, 'success');
      setCode('');
      setError('');
    },
    failed: words.sendFailed,
    explain,
    tell: tellSendError,
  });

  /** `send` stands in for `resend` when the person asks for another way. */
  const sendAgain = (send = resend) => {
    if (sending.isBusy || !canResend()) return;
    tellSendError('');
    sending.press(send);
  };

  return {
    length,
    code,
    error,
    sendError,
    isChecking: checking.isBusy,
    isSending: sending.isBusy,
    type: (entered: string) => {
      setCode(entered);
      setError('');
      submit(entered);
    },
    submit: () => submit(code),
    sendAgain,
  };
}

export type CodeEntry = ReturnType<typeof useCodeEntry>;
