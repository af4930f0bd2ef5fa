import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams, useRouter } from 'expo-router';
import { ActivityIndicator } from 'react-native';

import { AuthScreen } from '@/areas/frames/AuthScreen';
import { PasswordProofFields } from '@/areas/sign-in/password/PasswordProofFields';
import { useAuthMethods, type AuthMethods } from '@/areas/sign-in/useAuthMethods';
import { RetryCard } from '@/components/RetryLine';
import { TextLink } from '@/components/TextLink';
import { obColors } from '@/components/theme/original-blue';
import { useAuthStore, userWithHome } from '@/services/session/auth.store';
import { backToSignIn } from '@/services/session/post-sign-in-routing.service';
import {
  accountSignInMethodsKey,
  getAccountSignInMethods,
  ownContacts,
} from '@/services/sign-in/account-sign-in-methods.service';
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
  // Whose account can't be used in the app is at sign-in still, to get into another one.
  const userId = useAuthStore(() => userWithHome()?.id);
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
      {userId ? (
        <OwnProofFields key={`${intent} ${userId}`} {...{ intent, methods, userId }} />
      ) : (
        <PasswordProofFields key={intent} intent={intent} methods={methods} />
      )}
      <TextLink appearance="original-blue" testID="prove-back" text={BACK_LABEL} onPress={goBack} />
    </AuthScreen>
  );
}

type OwnProofFieldsProps = { intent: ProofIntent; methods: AuthMethods; userId: string };

/** The same for somebody who is signed in: their account's contacts are read anew, for an old one may be another's by now. */
function OwnProofFields({ intent, methods, userId }: OwnProofFieldsProps) {
  const { data, isFetching, refetch } = useQuery({
    queryKey: [...accountSignInMethodsKey(userId), 'to prove'],
    queryFn: getAccountSignInMethods,
    gcTime: 0,
    retry: false,
  });
  if (data)
    return <PasswordProofFields intent={intent} methods={methods} own={ownContacts(data)} />;
  if (isFetching)
    return (
      <ActivityIndicator color={obColors.action} accessibilityLabel="Loading sign-in methods" />
    );
  return (
    <RetryCard
      onRetry={() => void refetch()}
      spoken="Retry loading your sign-in methods"
      text="Your sign-in methods couldn’t load."
    />
  );
}
