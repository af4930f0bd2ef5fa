import { usePathname, useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { LogoutRow } from '@/areas/account/LogoutConfirm';
import { EmptyState } from '@/components/EmptyState';
import { colors, spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { useAuthStore } from '@/services/session/auth.store';
import { homeRouteForRole } from '@/services/session/post-sign-in-routing.service';

/** Stands in for a screen that is still to be built, with a way back and, for signed-in people, a way out. */
export function NotBuiltYet() {
  const router = useRouter();
  const pathname = usePathname();
  const user = useAuthStore((state) => state.user);
  const isHome = user !== null && homeRouteForRole(user.role).endsWith(pathname);
  const leave = () => (router.canGoBack() ? router.back() : router.replace(Routes.ROOT));

  return (
    <View style={styles.screen} testID="not-built-yet">
      <View style={styles.message}>
        <EmptyState
          title="This screen isn't ready yet"
          description="We're still working on it."
          actionLabel={isHome ? undefined : 'Go back'}
          onAction={leave}
        />
      </View>
      {user ? <LogoutRow testID="not-built-yet-logout" /> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, padding: spacing.lg, backgroundColor: colors.background },
  message: { flex: 1, justifyContent: 'center' },
});
