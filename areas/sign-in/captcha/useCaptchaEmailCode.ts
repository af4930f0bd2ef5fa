import { useCaptchaRequest } from '@/areas/sign-in/captcha/useCaptchaRequest';
import { useAuthStore } from '@/services/session/auth.store';
import type { EmailCodeReceipt } from '@/services/sign-in/sign-in.service';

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
