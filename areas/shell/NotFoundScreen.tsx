import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/Button';
import { EmptyState } from '@/components/EmptyState';
import { Compass } from '@/components/icons';
import { Screen } from '@/components/Screen';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useAuthStore } from '@/services/session/auth.store';
import { homeInUse } from '@/services/session/post-sign-in-routing.service';

export function NotFoundScreen() {
  const router = useRouter();
  const goHome = () => {
    const { isAuthenticated, user } = useAuthStore.getState();
    router.replace(isAuthenticated && user ? homeInUse(user) : Routes.AUTH.LOGIN);
  };
  return (
    <Screen appearance="original-blue" title="Page not found" testID="not-found-screen">
      <View style={[styles.content, { paddingHorizontal: usePhoneGutter() }]}>
        <EmptyState
          appearance="original-blue"
          icon={<Compass size={40} color={obColors.inkMuted} />}
          title="This page isn't here"
          description="The link may be old or mistyped."
        />
        <Button appearance="original-blue" title="Go to home" onPress={goHome} />
      </View>
    </Screen>
  );
}

const styles = StyleSheet.create({
  content: {
    flex: 1,
    justifyContent: 'center',
    paddingBottom: spacing.xxl,
  },
});
