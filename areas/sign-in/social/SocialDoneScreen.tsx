import { useLocalSearchParams, useRouter } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator } from 'react-native';

import { AuthScreen } from '@/areas/frames/AuthScreen';
import { finishSocialSignIn, leaveSocialFlow } from '@/areas/sign-in/social/finish-social-sign-in';
import { Button } from '@/components/Button';
import { FormError } from '@/components/FormError';
import { obColors } from '@/components/theme/original-blue';
import { useAuthStore } from '@/services/session/auth.store';
import { currentPendingFlow } from '@/services/sign-in/social-sign-in.store';

/** Where Google's and Facebook's pages come back to. */
export function SocialDoneScreen() {
  const router = useRouter();
  const params = useLocalSearchParams();
  const isRestoring = useAuthStore((state) => state.isLoading);
  const [isLink] = useState(() => currentPendingFlow()?.linkUserId !== undefined);
  const [error, setError] = useState<string | null>(null);
  const hasStarted = useRef(false);
  // A connection is made for the person who is signed in, so that has to be known first.
  const isWaiting = isLink && isRestoring;

  useEffect(() => {
    if (isWaiting || hasStarted.current) return;
    hasStarted.current = true;
    void finishSocialSignIn(router, params, isLink).then(setError);
  }, [isWaiting, isLink, router, params]);

  const working = isLink ? 'Connecting your account…' : 'Signing you in…';
  const failed = isLink ? "Connection didn't finish" : "Sign-in didn't finish";
  return (
    <AuthScreen
      appearance="original-blue"
      testID="social-done"
      title={error === null ? working : failed}
    >
      {error === null ? (
        <ActivityIndicator size="large" color={obColors.action} accessibilityLabel="Loading" />
      ) : (
        <>
          <FormError appearance="original-blue" text={error} testID="social-done-error" />
          <Button
            appearance="original-blue"
            title={isLink ? 'Back to sign-in methods' : 'Back to sign-in'}
            onPress={() => leaveSocialFlow(router, isLink)}
          />
        </>
      )}
    </AuthScreen>
  );
}
