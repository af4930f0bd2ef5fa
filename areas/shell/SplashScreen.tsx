import { useLocalSearchParams, useRouter } from 'expo-router';
import { useEffect, useRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { BRAND_SCREEN_MARK_SIZE, BrandScreen } from '@/areas/shell/BrandScreen';
import { DEMO_MODE, demoLogin, isDemoRole } from '@/areas/sign-in/demo-login.service';
import { obColors } from '@/components/theme/original-blue';
import { typography } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { useAuthStore } from '@/services/session/auth.store';
import { signedInRoute } from '@/services/session/post-sign-in-routing.service';

/** Sends everyone who opens the app on to their home, or to sign-in. */
export function SplashScreen() {
  const router = useRouter();
  const { demo } = useLocalSearchParams();
  const { isLoading, isAuthenticated, user } = useAuthStore();
  const demoStarted = useRef(false);

  useEffect(() => {
    if (isLoading) return;
    // Someone whose role has no home here would be sent straight back by it.
    if (isAuthenticated && user?.role) {
      router.replace(signedInRoute(user));
      return;
    }
    if (DEMO_MODE && !isAuthenticated && !demoStarted.current && isDemoRole(demo)) {
      demoStarted.current = true;
      demoLogin(demo).catch(() => {
        demoStarted.current = false;
        router.replace(Routes.AUTH.LOGIN);
      });
      return;
    }
    if (!demoStarted.current) router.replace(Routes.AUTH.LOGIN);
  }, [router, isLoading, isAuthenticated, user, demo]);

  return (
    <BrandScreen testID="start-screen" markTestID="start-brand-mark">
      <View style={styles.wordmarkBlock} testID="start-wordmark-block">
        <Text style={styles.wordmark}>Dalvenora PH</Text>
      </View>
    </BrandScreen>
  );
}

const styles = StyleSheet.create({
  wordmarkBlock: {
    position: 'absolute',
    top: '50%',
    width: '100%',
    marginTop: BRAND_SCREEN_MARK_SIZE / 2 + 32,
  },
  wordmark: {
    ...typography.h1,
    fontSize: 36,
    lineHeight: 44,
    color: obColors.headerInk,
    textAlign: 'center',
  },
});
