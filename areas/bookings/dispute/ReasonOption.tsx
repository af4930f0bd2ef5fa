import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { DISPUTE_REASONS } from '@/areas/bookings/dispute/dispute-rules';
import { Check } from '@/components/icons';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, colors, layout, spacing } from '@/components/theme/tokens';
import { selectionKeyboard } from '@/utils/selection-keyboard';

type ReasonOptionProps = {
  reason: (typeof DISPUTE_REASONS)[number];
  isChosen: boolean;
  onPress: () => void;
};

export function ReasonOption({ reason, isChosen, onPress }: ReasonOptionProps) {
  const { label, description, icon: Icon } = reason;
  const ink = isChosen ? obColors.danger : obColors.inkBody;
  return (
    <Pressable
      accessibilityLabel={`${label}. ${description}`}
      accessibilityRole="radio"
      aria-checked={isChosen}
      onPress={onPress}
      style={({ pressed }) => [styles.option, isChosen && styles.chosen, pressed && styles.pressed]}
      {...selectionKeyboard(true, onPress)}
    >
      <Icon color={ink} size={22} />
      <View style={styles.words}>
        <Text style={styles.label}>{label}</Text>
        <Text style={styles.description}>{description}</Text>
      </View>
      {isChosen ? <Check color={obColors.danger} size={20} /> : null}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  option: {
    alignItems: 'center',
    backgroundColor: obColors.surface,
    borderColor: obColors.line,
    borderRadius: obRadius.button,
    borderWidth: borderWidth.thin,
    flexDirection: 'row',
    gap: spacing.md,
    minHeight: layout.rowMinHeight,
    padding: spacing.md,
  },
  chosen: { backgroundColor: colors.errorLight, borderColor: obColors.danger },
  pressed: { opacity: 0.7 },
  words: { flex: 1 },
  label: { ...obType.bodyStrong, color: obColors.ink },
  description: { ...obType.small, color: obColors.inkBody },
});
