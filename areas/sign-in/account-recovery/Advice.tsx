import { StyleSheet, Text, View } from 'react-native';

import { testNumbersNotice } from '@/areas/sign-in/sign-in-copy';
import type { AuthMethods } from '@/areas/sign-in/useAuthMethods';
import { Button } from '@/components/Button';
import { Notice } from '@/components/Notice';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { SignInForm } from '@/services/sign-in/sign-in-intent.store';

type AdviceProps = {
  methods: AuthMethods;
  onSignIn: (form?: SignInForm) => void;
  onAskTeam: () => void;
};

export function AskTeamButton({ onPress }: { onPress: () => void }) {
  return (
    <Button
      appearance="original-blue"
      variant="secondary"
      title="Ask our team for help"
      onPress={onPress}
    />
  );
}

/** Until the settings are known, e-mail and texts count as on: advice too much does less harm than none. */
export function codeWays({ status, email, channels }: AuthMethods) {
  const isReady = status === 'ready';
  return { email: !isReady || email, sms: !isReady || channels.sms, whatsapp: channels.whatsapp };
}

export function NoCodeAdvice({ methods, onSignIn, onAskTeam }: AdviceProps) {
  const ways = codeWays(methods);
  const tips = [
    'Codes can take a minute to arrive.',
    ways.email && "Email: check spam or junk. It's from Dalvenora PH.",
    ways.sms && 'Text: check that the mobile number is right.',
    ways.whatsapp && 'WhatsApp: open WhatsApp on the phone with that number.',
    'When the timer ends, use Resend code.',
  ].filter((tip) => tip !== false);

  return (
    <>
      {methods.smsRestrictedToTestNumbers && (
        <Notice testID="sms-test-only-notice" text={testNumbersNotice(methods)} />
      )}
      <View style={adviceStyles.tips}>
        {tips.map((tip) => (
          <Text key={tip} style={adviceStyles.text}>
            {tip}
          </Text>
        ))}
      </View>
      <Button appearance="original-blue" title="Back to sign-in" onPress={() => onSignIn()} />
      <AskTeamButton onPress={onAskTeam} />
    </>
  );
}

const OTHER_WAY = {
  email: {
    text: 'Sign in with your email instead.',
    button: 'Use my email',
    off: "Email sign-in isn't working right now.",
  },
  phone: {
    text: 'Sign in with your mobile number instead.',
    button: 'Use my mobile number',
    off: "Mobile sign-in isn't working right now.",
  },
} as const;

/** One contact is lost: the other one still opens the account. */
export function OtherWayAdvice({
  way,
  methods,
  onSignIn,
  onAskTeam,
}: AdviceProps & { way: SignInForm }) {
  const { text, button, off } = OTHER_WAY[way];
  const isOn = methods[way];
  return (
    <>
      <Text style={adviceStyles.text}>{isOn ? text : off}</Text>
      {isOn ? (
        <Button appearance="original-blue" title={button} onPress={() => onSignIn(way)} />
      ) : (
        <AskTeamButton onPress={onAskTeam} />
      )}
    </>
  );
}

export const adviceStyles = StyleSheet.create({
  tips: { gap: spacing.sm },
  text: { ...obType.body, color: obColors.inkBody },
});
