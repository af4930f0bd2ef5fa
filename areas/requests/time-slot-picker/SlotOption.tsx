import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';

import { Chip } from '@/components/Chip';
import { Check } from '@/components/icons';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { colors, spacing } from '@/components/theme/tokens';

type SlotOptionProps = {
  /** "As soon as possible" has a line of its own, with a check while it is chosen. */
  isAsap?: boolean;
  title: string;
  detail?: string | null;
  isChosen: boolean;
  isDisabled: boolean;
  /** Drawn faint, and can't be chosen. */
  isBlocked?: boolean;
  onPress: () => void;
  accessibilityLabel: string;
  style?: StyleProp<ViewStyle>;
  testID?: string;
};

/** One day, window or "as soon as possible" to choose. */
export function SlotOption({
  isAsap = false,
  title,
  detail,
  isChosen,
  isDisabled,
  isBlocked = false,
  onPress,
  accessibilityLabel,
  style,
  testID,
}: SlotOptionProps) {
  const text = [!isAsap && styles.chipText, isChosen && styles.chosenText];
  return (
    <Chip
      accessibilityHint={(isAsap && detail) || undefined}
      appearance="original-blue"
      aria-selected={isChosen}
      disabled={isDisabled || isBlocked}
      isChosen={isChosen}
      label={accessibilityLabel}
      onPress={onPress}
      paddingHorizontal={spacing.md}
      paddingVertical={spacing.sm}
      role="radio"
      style={[
        isAsap ? styles.asap : styles.chip,
        styles.option,
        style,
        isBlocked && styles.blocked,
      ]}
      testID={testID}
    >
      <View style={isAsap ? styles.words : styles.chipWords}>
        <Text style={[styles.title, text]}>{title}</Text>
        {detail ? <Text style={[styles.detail, text]}>{detail}</Text> : null}
      </View>
      {isAsap && isChosen ? (
        <View aria-hidden>
          <Check color={obColors.action} size={20} />
        </View>
      ) : null}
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
  blocked: { opacity: 0.5 },
  option: { borderRadius: obRadius.field },
  title: { ...obType.label, color: obColors.ink },
  detail: { ...obType.meta, color: obColors.inkBody },
});
