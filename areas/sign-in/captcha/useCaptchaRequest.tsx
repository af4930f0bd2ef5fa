import { useEffect, useRef, useState } from 'react';

import { TurnstileModal } from '@/areas/sign-in/captcha/TurnstileModal';
import { CAPTCHA_CLOSED_MESSAGE } from '@/areas/sign-in/sign-in-copy';
import { useIsMounted } from '@/hooks/useIsMounted';
import { ApiError } from '@/services/http/api-client.service';

const CAPTCHA_NEEDED = 428;

type Attempt = {
  /** Set while the person is solving the check. */
  continueWith: ((captchaToken: string) => void) | null;
  cancel: () => void;
};

/**
 * Runs a request that the service may refuse until the person has passed the human check; then the check is shown and
 * the request goes out once more with its token. A check that is closed, and a screen that goes away, refuse the
 * caller's promise: it never resolves without an answer of the service.
 */
export function useCaptchaRequest<T>(
  alreadyRunning = 'A verification request is already in progress.',
) {
  const [isChecking, setIsChecking] = useState(false);
  const isMounted = useIsMounted();
  const current = useRef<Attempt | null>(null);
  useEffect(() => () => current.current?.cancel(), []);

  function run(send: (captchaToken?: string) => Promise<T>): Promise<T> {
    if (!isMounted()) return Promise.reject(new Error('Sign-in screen closed.'));
    if (current.current) return Promise.reject(new Error(alreadyRunning));

    return new Promise<T>((resolve, reject) => {
      const finish = (settle: () => void) => {
        if (current.current !== attempt) return;
        current.current = null;
        setIsChecking(false);
        settle();
      };
      const attempt: Attempt = {
        continueWith: null,
        cancel: () => finish(() => reject(new Error(CAPTCHA_CLOSED_MESSAGE))),
      };
      const ask = (captchaToken?: string) => {
        send(captchaToken).then(
          (answer) => finish(() => resolve(answer)),
          (error: unknown) => {
            const wantsCheck =
              error instanceof ApiError && error.status === CAPTCHA_NEEDED && !captchaToken;
            if (!wantsCheck || current.current !== attempt) {
              finish(() => reject(error));
              return;
            }
            attempt.continueWith = (token) => {
              attempt.continueWith = null;
              setIsChecking(false);
              ask(token);
            };
            setIsChecking(true);
          },
        );
      };
      current.current = attempt;
      ask();
    });
  }

  const captchaModal = (
    <TurnstileModal
      visible={isChecking}
      onToken={(token) => current.current?.continueWith?.(token)}
      onCancel={() => {
        if (current.current?.continueWith) current.current.cancel();
      }}
    />
  );
  return { run, captchaModal };
}
