import { useCaptchaRequest } from '@/hooks/useCaptchaRequest';
import { useAuthStore, type EmailCodeReceipt } from '@/stores/auth.store';

/** Asks for an e-mailed code, with the human check when the service wants one. */
export function useCaptchaEmailCode() {
  const { run, captchaModal } = useCaptchaRequest<EmailCodeReceipt>(
    'A code request is already in progress.',
  );
  const requestEmailCode = useAuthStore((state) => state.requestEmailCode);
  const requestEmailCodeWithCaptcha = (email: string) =>
    run((captchaToken) => requestEmailCode(email, captchaToken));
  return { requestEmailCodeWithCaptcha, captchaModal };
}
