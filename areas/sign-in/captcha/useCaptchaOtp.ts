import { useCaptchaRequest } from '@/areas/sign-in/captcha/useCaptchaRequest';
import { useAuthStore } from '@/services/session/auth.store';
import type { PhoneChannel } from '@/services/sign-in/sign-in.service';

/** Asks for a phone code, with the human check when the service wants one. */
export function useCaptchaOtp() {
  const { run, captchaModal } = useCaptchaRequest<{ channel: PhoneChannel | null }>();
  const requestOtp = useAuthStore((state) => state.requestOtp);
  const requestOtpWithCaptcha = (phone: string, options: { channel?: PhoneChannel } = {}) =>
    run((captchaToken) => requestOtp(phone, captchaToken, options.channel));
  return { requestOtpWithCaptcha, captchaModal };
}
