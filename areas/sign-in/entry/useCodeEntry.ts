import { useRef, useState } from 'react';

import { signInErrorMessage } from '@/areas/sign-in/sign-in-copy';
import { isLostAnswer } from '@/services/http/lost-answer';
import { showToast } from '@/services/toast.service';

type CodeEntryOptions = {
  length: number;
  /** For codes whose end is known. */
  hasExpired?: () => boolean;
  /** Checks a full code and leads on. */
  check: (code: string) => Promise<void>;
  canResend: () => boolean;
  /** Has another code sent and gives the words that tell the person so; null where the screen shows it anyway. */
  resend: () => Promise<string | null>;
  messages: { expired?: string; checkFailed: string; sendFailed: string };
  /** Words a failure where sentences of its own exist for it. */
  explain?: (failure: unknown, fallback: string) => string;
  /** A failed sending is told apart from a wrong code, and stays until the next one. */
  hasOwnSendError?: boolean;
};

/** A typed code from its first digit to the answer: checked once when it is full, emptied when the service refused it. */
export function useCodeEntry({
  length,
  hasExpired = () => false,
  check,
  canResend,
  resend,
  messages,
  explain = signInErrorMessage,
  hasOwnSendError = false,
}: CodeEntryOptions) {
  const [code, setCode] = useState('');
  const [error, setError] = useState('');
  const [sendError, setSendError] = useState('');
  const tellSendError = hasOwnSendError ? setSendError : setError;
  const [isChecking, setIsChecking] = useState(false);
  const [isSending, setIsSending] = useState(false);
  /** Set at once, unlike the states: the last digit and a tap on the button may come in the same moment. */
  const isBusy = useRef({ checking: false, sending: false });

  const submit = async (entered: string) => {
    if (entered.length !== length || isBusy.current.checking) return;
    if (hasExpired()) {
      setError(messages.expired ?? '');
      return;
    }
    isBusy.current.checking = true;
    setIsChecking(true);
    setError('');
    try {
      // A right code is used up and the screen is on its way out, so the mark stays.
      await check(entered);
    } catch (failure) {
      setError(explain(failure, messages.checkFailed));
      if (!isLostAnswer(failure)) setCode('');
      isBusy.current.checking = false;
    }
    setIsChecking(false);
  };

  /** `send` stands in for `resend` when the person asks for another way. */
  const sendAgain = async (send = resend) => {
    if (isBusy.current.sending || !canResend()) return;
    isBusy.current.sending = true;
    setIsSending(true);
    tellSendError('');
    try {
      const news = await send();
      if (news) showToast(news, 'success');
      setCode('');
      setError('');
    } catch (failure) {
      tellSendError(explain(failure, messages.sendFailed));
    }
    isBusy.current.sending = false;
    setIsSending(false);
  };

  return {
    length,
    code,
    error,
    sendError,
    isChecking,
    isSending,
    type: (entered: string) => {
      setCode(entered);
      setError('');
      void submit(entered);
    },
    submit: () => submit(code),
    sendAgain,
  };
}

export type CodeEntry = ReturnType<typeof useCodeEntry>;
