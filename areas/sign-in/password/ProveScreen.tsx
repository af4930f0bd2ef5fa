import { useLocalSearchParams, useRouter } from 'expo-router';

import { AuthScreen } from '@/areas/frames/AuthScreen';
import { PasswordProofFields } from '@/areas/sign-in/password/PasswordProofFields';
import { useAuthMethods } from '@/areas/sign-in/useAuthMethods';
import { TextLink } from '@/components/TextLink';
import { backToSignIn } from '@/services/session/post-sign-in-routing.service';
import type { ProofIntent } from '@/services/sign-in/password-auth.service';

const HEADINGS: Record<ProofIntent, { title: string; subtitle: string }> = {
  reset: {
    title: 'Forgot your password?',
    subtitle: "No problem. We'll send you a code, then you can make a new password.",
  },
  set_password: {
    title: 'Set your password',
    subtitle: "Used a code to sign in before? We'll send one more code, then you make a password.",
  },
  sign_up: {
    title: 'Create your account',
    subtitle: "We'll send you a code to check it's really you.",
  },
};

const BACK_LABEL = 'Back to sign in';

/** The first step to a new password: where the code goes. */
export function ProveScreen() {
  const router = useRouter();
  const params = useLocalSearchParams();
  const methods = useAuthMethods();
  const intent: ProofIntent =
    params.intent === 'set_password' || params.intent === 'sign_up' ? params.intent : 'reset';
  const goBack = () => backToSignIn(router);

  return (
    <AuthScreen
      {...HEADINGS[intent]}
      appearance="original-blue"
      testID="prove"
      onBack={goBack}
      backLabel={BACK_LABEL}
    >
      <PasswordProofFields key={intent} intent={intent} methods={methods} />
      <TextLink appearance="original-blue" testID="prove-back" text={BACK_LABEL} onPress={goBack} />
    </AuthScreen>
  );
}
