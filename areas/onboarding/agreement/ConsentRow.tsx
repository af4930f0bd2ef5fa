import { Pressable, StyleSheet, Text } from 'react-native';

import { CheckSquare } from '@/components/CheckSquare';
import { obColors, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { selectionKeyboard } from '@/utils/selection-keyboard';

type ConsentRowProps = {
  /** What a screen reader says. */
  label: string;
  text: string;
  isChecked: boolean;
  onToggle: () => void;
  disabled: boolean;
  testID?: string;
};

/** Something that the applicant has to confirm. */
export const ConsentRow = ({
  label,
  text,
  isChecked,
  onToggle,
  disabled,
  testID,
}: ConsentRowProps) => (
  <Pressable
    accessibilityLabel={label}
    accessibilityRole="checkbox"
    aria-checked={isChecked}
    aria-disabled={disabled}
    disabled={disabled}
    onPress={onToggle}
    style={({ pressed }) => [styles.row, (pressed || disabled) && styles.faint]}
    testID={testID}
    {...selectionKeyboard(!disabled, onToggle)}
  >
    <CheckSquare isChecked={isChecked} />
    <Text style={styles.text}>{text}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  row: {
    alignItems: 'flex-start',
    flexDirection: 'row',
    gap: spacing.md,
    minHeight: obSize.target,
    paddingVertical: spacing.sm,
  },
  faint: { opacity: 0.6 },
  text: { ...obType.body, color: obColors.ink, flex: 1 },
});
