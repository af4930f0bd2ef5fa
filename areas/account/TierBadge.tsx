import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';

import { type ProviderTier, tierLabel } from '@/areas/account/provider-level';
import { obRadius } from '@/components/theme/original-blue';
import { colors, spacing, typography } from '@/components/theme/tokens';
import { MIN_TOUCH_TARGET } from '@/constants/accessibility';

type TierBadgeProps = {
  tier?: ProviderTier | null;
  label?: string;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
  testID?: string;
};

/** A provider's level as a small pill, pressable when there is something to open. */
export function TierBadge({ tier, label, onPress, style, testID }: TierBadgeProps) {
  const words = label ?? tierLabel(tier);
  if (!words) return null;

  const elite = typeof tier === 'string' && tier.toLowerCase() === 'elite';
  const spoken = `Your level: ${words}`;
  const pill = (
    <View style={[styles.pill, elite && styles.elitePill]}>
      <Text
        maxFontSizeMultiplier={1.6}
        numberOfLines={1}
        style={[styles.words, elite && styles.eliteWords]}
      >
        {words}
      </Text>
    </View>
  );

  if (!onPress) {
    return (
      <View accessible accessibilityLabel={spoken} style={[styles.hugging, style]} testID={testID}>
        {pill}
      </View>
    );
  }
  return (
    <Pressable
      accessibilityLabel={spoken}
      accessibilityRole="button"
      onPress={() => onPress()}
      style={({ pressed }) => [styles.hugging, styles.button, pressed && styles.pressed, style]}
      testID={testID}
    >
      {pill}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  hugging: { alignSelf: 'flex-start', maxWidth: '100%' },
  button: { justifyContent: 'center', minHeight: MIN_TOUCH_TARGET, minWidth: MIN_TOUCH_TARGET },
  pressed: { opacity: 0.7 },
  pill: {
    alignSelf: 'flex-start',
    backgroundColor: colors.wash,
    borderRadius: obRadius.tag,
    maxWidth: '100%',
    paddingHorizontal: spacing.sm + 2,
    paddingVertical: 2,
  },
  elitePill: { backgroundColor: colors.tierElite },
  words: { ...typography.caption, color: colors.text },
  eliteWords: { color: colors.onHighlight },
});
