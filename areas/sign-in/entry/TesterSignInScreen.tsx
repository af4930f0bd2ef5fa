import { useLocalSearchParams, useRouter } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { isDemoRole, type DemoRole } from '@/areas/sign-in/demo-login.service';
import { Button } from '@/components/Button';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { buildSettings } from '@/constants/build-settings';
import { Routes } from '@/constants/routes';
import { usePageTitle } from '@/hooks/usePageTitle';
import { useAuthStore } from '@/services/session/auth.store';
import { signedInRoute } from '@/services/session/post-sign-in-routing.service';

const FAILED =
  'We could not sign you in to the test account. Try again, or sign in with the details on the tester page.';
const NOT_HERE =
  'This quick sign-in link is not available here. Sign in with the details on the tester page.';

function testerPhone(role: DemoRole): string | null {
  const phone =
    role === 'customer' ? buildSettings.testerCustomerPhone : buildSettings.testerProviderPhone;
  return phone.trim() || null;
}

function testerCode(): string | null {
  const code = buildSettings.testerCode.trim();
  return /^\d{6}$/.test(code) ? code : null;
}

/** Opened by a link only: signs a tester in to the prepared account of the role that the link names. */
export function TesterSignInScreen() {
  const router = useRouter();
  const { as } = useLocalSearchParams();
  const role = isDemoRole(as) ? as : null;
  const phone = role && testerPhone(role);
  const code = testerCode();
  const [error, setError] = useState('');
  const hasStarted = useRef(false);
  usePageTitle('Test sign-in');

  useEffect(() => {
    if (!phone || !code || hasStarted.current) return;
    hasStarted.current = true;
    const signIn = async () => {
      if (useAuthStore.getState().user) await useAuthStore.getState().logout();
      await useAuthStore.getState().requestOtp(phone);
      await useAuthStore.getState().verifyOtp(phone, code);
      const { user } = useAuthStore.getState();
      router.replace(user ? signedInRoute(user) : Routes.AUTH.LOGIN);
    };
    signIn().catch(() => setError(FAILED));
  }, [phone, code, router]);

  const isWorking = phone && code && !error;
  return (
    <View
      style={styles.screen}
      testID={isWorking ? 'tester-signin-working' : 'tester-signin-unavailable'}
    >
      {isWorking ? (
        <>
          <ActivityIndicator size="large" color={obColors.action} />
          <Text style={styles.text} accessibilityLiveRegion="polite">
            Opening the {role === 'provider' ? 'Service Provider' : 'customer'} test account…
          </Text>
        </>
      ) : (
        <>
          <Text accessibilityRole="header" style={styles.title}>
            Test sign-in
          </Text>
          <Text style={styles.text}>{error || NOT_HERE}</Text>
          <Button
            appearance="original-blue"
            title="Go to sign in"
            fullWidth={false}
            onPress={() => router.replace(Routes.AUTH.LOGIN)}
          />
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.base,
    padding: spacing.lg,
    backgroundColor: obColors.surface,
  },
  title: { ...obType.titleLarge, color: obColors.ink, textAlign: 'center' },
  text: { ...obType.body, maxWidth: 420, color: obColors.inkBody, textAlign: 'center' },
});
