import { useEffect, useState } from 'react';
import { Animated, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { WifiOff } from '@/components/icons';
import { borderWidth, colors, spacing, typography } from '@/components/theme/tokens';
import { NATIVE_ANIMATION } from '@/platform/animation';
import { useIsOnline } from '@/platform/network-state';

const WORDS = "You're offline";

function OfflineStrip() {
  const { top } = useSafeAreaInsets();
  const [opacity] = useState(() => new Animated.Value(0));

  useEffect(() => {
    const fade = Animated.timing(opacity, {
      toValue: 1,
      duration: 300,
      useNativeDriver: NATIVE_ANIMATION,
    });
    fade.start();
    return () => fade.stop();
  }, [opacity]);

  return (
    <Animated.View
      accessible
      accessibilityLabel={WORDS}
      accessibilityLiveRegion="polite"
      accessibilityRole="alert"
      style={[styles.strip, { opacity, top }]}
    >
      <View aria-hidden>
        <WifiOff color={colors.warning} size={16} />
      </View>
      <Text style={styles.words}>{WORDS}</Text>
    </Animated.View>
  );
}

/** Shows over every screen while the phone is offline, and lets touches through. */
export function OfflineBanner() {
  return useIsOnline() ? null : <OfflineStrip />;
}

const styles = StyleSheet.create({
  strip: {
    alignItems: 'center',
    backgroundColor: colors.warningLight,
    borderBottomColor: colors.separator,
    borderBottomWidth: borderWidth.hairline,
    flexDirection: 'row',
    gap: spacing.sm,
    justifyContent: 'center',
    left: 0,
    paddingBottom: spacing.sm,
    paddingHorizontal: spacing.base,
    paddingTop: spacing.xs,
    pointerEvents: 'none',
    position: 'absolute',
    right: 0,
    zIndex: 1,
  },
  words: { ...typography.caption, color: colors.warning, fontWeight: '600' },
});
