import type { ReactNode } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';

import { Chip } from '@/components/Chip';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderRadius, colors, spacing, typography } from '@/components/theme/tokens';

export type SlotTone = 'classic' | 'originalBlue';

type SlotOptionProps = {
  kind: 'asap' | 'day' | 'window';
  tone: SlotTone;
  title: string;
  detail?: string | null;
  isChosen: boolean;
  isDisabled: boolean;
  /** Drawn faint: it can't be chosen whatever happens. */
  isBlocked?: boolean;
  onPress: () => void;
  accessibilityLabel: string;
  accessibilityHint?: string;
  /** At the end of the row. */
  mark?: ReactNode;
  style?: StyleProp<ViewStyle>;
  testID?: string;
};

/** One day, window or "as soon as possible" to choose. */
export function SlotOption({
  kind,
  tone,
  title,
  detail,
  isChosen,
  isDisabled,
  isBlocked = false,
  onPress,
  accessibilityLabel,
  accessibilityHint,
  mark,
  style,
  testID,
}: SlotOptionProps) {
  const isBlue = tone === 'originalBlue';
  const isAsap = kind === 'asap';
  const look = isBlue ? blue : classic;
  // Chips of the classic look are filled when chosen; everything else is outlined.
  const isFilled = !isBlue && !isAsap;
  const text = [
    !isAsap && styles.chipText,
    isChosen && (isFilled ? styles.filledText : styles.chosenText),
  ];
  return (
    <Chip
      accessibilityHint={accessibilityHint}
      appearance={isBlue ? 'original-blue' : undefined}
      aria-selected={isChosen}
      chosenLook={isFilled ? 'filled' : 'outlined'}
      disabled={isDisabled}
      isChosen={isChosen}
      label={accessibilityLabel}
      onPress={onPress}
      paddingHorizontal={spacing.md}
      paddingVertical={spacing.sm}
      role="radio"
      style={[isAsap ? styles.asap : styles.chip, look.option, style, isBlocked && styles.blocked]}
      testID={testID}
    >
      <View style={isAsap ? styles.words : styles.chipWords}>
        <Text style={[look.title, text]}>{title}</Text>
        {detail ? <Text style={[look.detail, text]}>{detail}</Text> : null}
      </View>
      {mark}
    </Chip>
  );
}

const styles = StyleSheet.create({
  asap: { gap: spacing.md, minHeight: 56 },
  chip: { minHeight: 52, minWidth: 64 },
  words: { flex: 1 },
  chipWords: { flexShrink: 1 },
  chipText: { fontVariant: ['tabular-nums'], textAlign: 'center' },
  chosenText: { color: colors.actionText },
  filledText: { color: colors.white },
  blocked: { opacity: 0.5 },
});

const classic = StyleSheet.create({
  option: { borderRadius: borderRadius.md },
  title: { ...typography.subhead, color: colors.text, fontWeight: '600' },
  detail: { ...typography.subhead, color: colors.textSecondary },
});

const blue = StyleSheet.create({
  option: { borderRadius: obRadius.field },
  title: { ...obType.label, color: obColors.ink },
  detail: { ...obType.meta, color: obColors.inkBody },
});
