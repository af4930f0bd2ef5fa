import { useRouter } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { SocialSignInButton } from '@/areas/sign-in/social/SocialSignInButton';
import type { AuthMethods } from '@/areas/sign-in/useAuthMethods';
import { FormError } from '@/components/FormError';
import { obColors, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { useIsMounted } from '@/hooks/useIsMounted';
import { useOneAtATime } from '@/hooks/useOneAtATime';
import { useSignInIntent } from '@/services/sign-in/sign-in-intent.store';
import { SOCIAL_PROVIDER_NAMES, socialErrorMessage } from '@/services/sign-in/social-sign-in-copy';
import { isReturnWaiting, type SocialProvider } from '@/services/sign-in/social-sign-in.store';
import { openSocialSignIn } from '@/services/sign-in/social-sign-in/social-sign-in.service';

/** The system may open the return screen by itself. The section gives it this long before it does. */
const SOCIAL_RETURN_SCREEN_WAIT_MS = 800;

const PROVIDERS: readonly SocialProvider[] = ['google', 'facebook'];

type SocialSignInSectionProps = {
  social?: AuthMethods['social'];
  supportEmail: string | null;
  divider?: boolean;
  dividerPosition?: 'before' | 'after';
  disabled?: boolean;
  onBusyChange: (busy: boolean) => void;
};

/** The ways in through Google and Facebook. */
export function SocialSignInSection({
  social,
  supportEmail,
  divider = true,
  dividerPosition = 'before',
  disabled = false,
  onBusyChange,
}: SocialSignInSectionProps) {
  const router = useRouter();
  const [working, setWorking] = useState<SocialProvider | null>(null);
  const [error, setError] = useState('');
  const isMounted = useIsMounted();
  const { run } = useOneAtATime();
  const wait = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(wait.current), []);

  const offered = PROVIDERS.filter((provider) => social?.[provider] === true);
  const missing = PROVIDERS.filter((provider) => social?.[provider] === false);
  if (offered.length === 0 && missing.length === 0) return null;

  const start = async (provider: SocialProvider) => {
    clearTimeout(wait.current);
    setError('');
    setWorking(provider);
    onBusyChange(true);
    const { wantsServiceProvider, returnTo } = useSignInIntent.getState();
    const outcome = await openSocialSignIn(provider, { wantsServiceProvider, returnTo });
    if (!isMounted()) return;
    setWorking(null);
    onBusyChange(false);
    if (outcome.kind === 'failed') {
      setError(socialErrorMessage(outcome.code, provider, supportEmail));
    } else if (outcome.kind === 'returned') {
      wait.current = setTimeout(() => {
        if (isReturnWaiting(outcome.handoff)) router.push(Routes.AUTH.SOCIAL_DONE);
      }, SOCIAL_RETURN_SCREEN_WAIT_MS);
    }
  };

  const line = divider && offered.length > 0 && (
    <View
      style={styles.divider}
      aria-hidden
      accessibilityElementsHidden
      importantForAccessibility="no-hide-descendants"
    >
      <View style={styles.hairline} />
      <Text style={styles.or}>or</Text>
      <View style={styles.hairline} />
    </View>
  );

  return (
    <View testID="social-sign-in" style={styles.section}>
      {dividerPosition === 'before' && line}
      {offered.map((provider) => (
        <SocialSignInButton
          key={provider}
          provider={provider}
          busy={working === provider}
          disabled={disabled || (working !== null && working !== provider)}
          onPress={() => void run(() => start(provider))}
        />
      ))}
      {missing.length > 0 && (
        <Text testID="social-unconfigured-notice" style={styles.notice}>
          {missing.map((provider) => SOCIAL_PROVIDER_NAMES[provider]).join(' and ')} sign-in is not
          configured on this server yet.
        </Text>
      )}
      <FormError appearance="original-blue" text={error} testID="social-sign-in-error" />
      {dividerPosition === 'after' && line}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.md },
  divider: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  hairline: { flex: 1, height: borderWidth.hairline, backgroundColor: obColors.line },
  or: { ...obType.meta, color: obColors.inkBody },
  notice: { ...obType.small, color: obColors.inkBody, textAlign: 'center' },
});
