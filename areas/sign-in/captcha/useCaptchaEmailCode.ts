import { useCaptchaRequest } from '@/areas/sign-in/captcha/useCaptchaRequest';
import { useAuthStore, type EmailCodeReceipt } from '@/services/session/auth.store';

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
