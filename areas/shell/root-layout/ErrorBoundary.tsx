import { useQueryClient } from '@tanstack/react-query';
import { router, useGlobalSearchParams, useSegments } from 'expo-router';
import { Component, useState, type ErrorInfo, type ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { borderRadius, colors, layout, spacing, typography } from '@/components/theme/tokens';
import { ROLE_HOMES, Routes } from '@/constants/routes';
import { reportError } from '@/platform/crash-reports';
import { sideInUse } from '@/services/account/profile-switch.store';
import { useAuthStore } from '@/services/session/auth.store';

/** The start screen sorts out everyone whose home isn't known here. */
const homeForCurrentPerson = (): string =>
  ROLE_HOMES.get(sideInUse() ?? useAuthStore.getState().user?.role) ?? Routes.ROOT;

type Props = { children: ReactNode };

/** Reports a screen that fails while it renders, and leaves a way home and a way to try again. */
export class ErrorBoundary extends Component<Props, { hasError: boolean }> {
  private resetTimer: ReturnType<typeof setTimeout> | undefined;

  override state = { hasError: false };

  static getDerivedStateFromError() {
    return { hasError: true };
  }

  override componentDidCatch(error: Error, info: ErrorInfo) {
    const { componentStack } = info;
    reportError(error, 'render', componentStack ? { componentStack } : undefined);
  }

  override componentWillUnmount() {
    clearTimeout(this.resetTimer);
  }

  /** The screens went with the failure, so the router is told first where they are to come back. */
  private comeBackOn = (place: Place) => {
    router.replace(place);
    clearTimeout(this.resetTimer);
    this.resetTimer = setTimeout(() => this.setState({ hasError: false }), 0);
  };

  override render() {
    return this.state.hasError ? (
      <RecoveryScreen comeBackOn={this.comeBackOn} />
    ) : (
      this.props.children
    );
  }
}

type Place = Parameters<typeof router.replace>[0];

function useCurrentPlace(): Place {
  const segments = useSegments();
  const params = useGlobalSearchParams();
  return { pathname: `/${segments.join('/')}`, params };
}

function RecoveryScreen({ comeBackOn }: { comeBackOn: (place: Place) => void }) {
  // Read once: the router forgets the place a moment after its screens are gone.
  const [failedPlace] = useState(useCurrentPlace());
  const queryClient = useQueryClient();
  const leaveFor = (place: Place) => {
    // An answer that a screen failed on would make it fail again from the cache, also once the service sends a sound one.
    queryClient.removeQueries({ type: 'inactive' });
    comeBackOn(place);
  };
  return (
    <View
      accessibilityLiveRegion="polite"
      accessibilityRole="alert"
      style={styles.screen}
      testID="error-boundary"
    >
      <Text accessibilityRole="header" style={styles.title}>
        Something went wrong
      </Text>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="Go to Home"
        onPress={() => leaveFor(homeForCurrentPerson())}
        style={({ pressed }) => [styles.home, pressed && styles.pressed]}
      >
        <Text style={styles.homeText}>Go to Home</Text>
      </Pressable>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="Try again"
        onPress={() => leaveFor(failedPlace)}
        style={({ pressed }) => [styles.retry, pressed && styles.pressed]}
      >
        <Text style={styles.retryText}>Try again</Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    padding: spacing.lg,
    backgroundColor: colors.background,
  },
  title: { ...typography.h2, color: colors.text, textAlign: 'center', marginBottom: spacing.base },
  home: {
    minHeight: 48,
    justifyContent: 'center',
    paddingHorizontal: spacing.xl,
    borderRadius: borderRadius.full,
    backgroundColor: colors.primary,
  },
  homeText: { ...typography.button, color: colors.white },
  retry: { minHeight: layout.minTarget, justifyContent: 'center', paddingHorizontal: spacing.lg },
  retryText: { ...typography.button, color: colors.actionText },
  pressed: { opacity: 0.85 },
});
