import { useRouter } from 'expo-router';
import { StyleSheet, Text } from 'react-native';

import { AuthScreen } from '@/areas/frames/AuthScreen';
import { useCaptchaOtp } from '@/areas/sign-in/captcha/useCaptchaOtp';
import { SignInCodeStep } from '@/areas/sign-in/entry/SignInCodeStep';
import { usePhoneSignInFlow } from '@/areas/sign-in/entry/phone-sign-in-flow.store';
import { useCodeEntry } from '@/areas/sign-in/entry/useCodeEntry';
import { useCodeScreenGuard } from '@/areas/sign-in/entry/useCodeScreenGuard';
import { useLastFlow } from '@/areas/sign-in/entry/useLastFlow';
import { TextLink } from '@/components/TextLink';
import { obColors, obFont, obType } from '@/components/theme/original-blue';
import { useCountdown } from '@/hooks/useCountdown';
import { useIsMounted } from '@/hooks/useIsMounted';
import { useAuthStore } from '@/services/session/auth.store';
import type { PhoneChannel } from '@/services/sign-in/sign-in.service';
import { backToSignIn, continueAfterSignIn } from '@/services/session/post-sign-in-routing.service';
import { usePhoneCodeSettings } from '@/services/sign-in/phone-code-settings';
import { formatClock } from '@/utils/duration-format';
import { formatPHPhone } from '@/utils/ph-phone';

const SWITCH_LABELS: Record<PhoneChannel, string> = {
  sms: 'Send by text instead',
  whatsapp: 'Send on WhatsApp',
};

/** Takes the code that was sent to a mobile number and signs the person in with it. */
export function OTPVerifyScreen() {
  const router = useRouter();
  const current = usePhoneSignInFlow();
  const { phone, channel, otherChannel } = useLastFlow(current, current.phone !== null);
  const markLeaving = useCodeScreenGuard(current.phone);
  const isMounted = useIsMounted();
  const { requestOtpWithCaptcha, captchaModal } = useCaptchaOtp();
  const settings = usePhoneCodeSettings();
  const wait = useCountdown(settings.cooldownSeconds);

  const check = async (code: string) => {
    const flow = usePhoneSignInFlow.getState();
    if (!flow.phone) return;
    const { verifyOtp, register } = useAuthStore.getState();
    await verifyOtp(flow.phone, code, isMounted);
    // Another number may be on its way by now.
    if (!isMounted()) return;
    const hasName = Boolean(useAuthStore.getState().user?.firstName?.trim());
    if (flow.mode === 'register' && flow.firstName && flow.lastName && !hasName) {
      // The account exists already; the names can be given later.
      await register(flow.phone, flow.firstName, flow.lastName).catch(() => undefined);
    }
    markLeaving();
    continueAfterSignIn(router, useAuthStore.getState().user);
    flow.clear();
  };

  const send = async (asked?: PhoneChannel) => {
    if (!current.phone) return null;
    const wanted = asked ?? (otherChannel ? channel : undefined);
    const answer = await requestOtpWithCaptcha(current.phone, { channel: wanted });
    const used = answer.channel ?? asked;
    if (used && used !== channel) usePhoneSignInFlow.getState().switchChannel(used);
    wait.restart();
    return null;
  };

  const entry = useCodeEntry({
    sentTo: current.phone,
    length: settings.length,
    check,
    canResend: () => wait.left === 0 && current.phone !== null,
    resend: () => send(),
    messages: { sendFailed: "We couldn't send a new code. Try again." },
    hasOwnSendError: true,
  });

  const changeNumber = () => {
    markLeaving();
    usePhoneSignInFlow.getState().changeNumber();
    backToSignIn(router);
  };

  const onWhatsApp = channel === 'whatsapp';
  return (
    <AuthScreen
      appearance="original-blue"
      testID="otp"
      title={`Enter the ${settings.length}-digit code`}
      subtitle={
        <>
          {onWhatsApp ? 'Sent on WhatsApp to ' : 'Sent to '}
          <Text style={styles.number}>{formatPHPhone(phone ?? '')}</Text>
        </>
      }
      onBack={changeNumber}
      backLabel="Change mobile number"
      overlay={captchaModal}
    >
      <SignInCodeStep
        id="otp-code"
        entry={entry}
        resend={{
          title: 'Resend code',
          wait: wait.left > 0 ? formatClock(wait.left * 1000) : null,
          waitTestID: 'otp-resend-wait',
          errorTestID: 'otp-resend-error',
          otherWay: otherChannel && (
            <TextLink
              appearance="original-blue"
              testID="otp-switch-channel"
              role="link"
              lead="Didn't get it? "
              text={SWITCH_LABELS[otherChannel]}
              disabled={entry.isSending}
              onPress={() => entry.sendAgain(() => send(otherChannel))}
            />
          ),
        }}
        change={{
          testID: 'otp-change-number',
          role: 'link',
          lead: 'Wrong number? ',
          text: 'Change it',
          onPress: changeNumber,
        }}
      >
        {onWhatsApp && (
          <Text testID="otp-whatsapp-note" style={styles.note}>
            Open WhatsApp on your phone to see it.
          </Text>
        )}
      </SignInCodeStep>
    </AuthScreen>
  );
}

const styles = StyleSheet.create({
  number: { fontFamily: obFont.semiBold, color: obColors.ink },
  note: { ...obType.meta, color: obColors.inkBody },
});
