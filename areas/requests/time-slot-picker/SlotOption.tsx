import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';

import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderRadius, borderWidth, colors, spacing, typography } from '@/components/theme/tokens';
import { selectionKeyboard } from '@/utils/selection-keyboard';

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
  const chosenBox = isBlue || isAsap ? look.outlined : classic.filled;
  const chosenText = isBlue || isAsap ? look.chosenText : classic.filledText;
  return (
    <Pressable
      accessibilityHint={accessibilityHint}
      accessibilityLabel={accessibilityLabel}
      accessibilityRole="radio"
      aria-checked={isChosen}
      aria-disabled={isDisabled}
      aria-selected={isChosen}
      disabled={isDisabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.option,
        isAsap ? styles.asap : styles.chip,
        look.option,
        isChosen && chosenBox,
        style,
        isBlocked && styles.blocked,
        pressed && styles.pressed,
      ]}
      testID={testID}
      {...selectionKeyboard(isBlue, onPress)}
    >
      <View style={isAsap ? styles.words : styles.chipWords}>
        <Text style={[look.title, !isAsap && styles.chipText, isChosen && chosenText]}>
          {title}
        </Text>
        {detail ? (
          <Text style={[look.detail, !isAsap && styles.chipText, isChosen && chosenText]}>
            {detail}
          </Text>
        ) : null}
      </View>
      {mark}
    </Pressable>
  );
}

/** What a thicker border takes from the room inside it: choosing never moves the words. */
const THICKER = borderWidth.thick - borderWidth.thin;

const styles = StyleSheet.create({
  option: {
    alignItems: 'center',
    borderWidth: borderWidth.thin,
    flexDirection: 'row',
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  asap: { gap: spacing.md, minHeight: 56 },
  chip: { justifyContent: 'center', minHeight: 52, minWidth: 64 },
  words: { flex: 1 },
  chipWords: { flexShrink: 1 },
  chipText: { fontVariant: ['tabular-nums'], textAlign: 'center' },
  blocked: { opacity: 0.5 },
  pressed: { opacity: 0.7 },
});

const outlined: ViewStyle = {
  borderWidth: borderWidth.thick,
  paddingHorizontal: spacing.md - THICKER,
  paddingVertical: spacing.sm - THICKER,
};

const classic = StyleSheet.create({
  option: {
    backgroundColor: colors.surface,
    borderColor: colors.borderInput,
    borderRadius: borderRadius.md,
  },
  outlined: { ...outlined, backgroundColor: colors.actionSoft, borderColor: colors.action },
  filled: { backgroundColor: colors.primary, borderColor: colors.primary },
  title: { ...typography.subhead, color: colors.text, fontWeight: '600' },
  detail: { ...typography.subhead, color: colors.textSecondary },
  chosenText: { color: colors.actionText },
  filledText: { color: colors.white },
});

const blue = StyleSheet.create({
  option: {
    backgroundColor: obColors.surface,
    borderColor: obColors.inputEdge,
    borderRadius: obRadius.field,
  },
  outlined: { ...outlined, backgroundColor: obColors.soft, borderColor: obColors.action },
  title: { ...obType.label, color: obColors.ink },
  detail: { ...obType.meta, color: obColors.inkBody },
  chosenText: { color: obColors.action },
});
