import { Pressable, StyleSheet, Text } from 'react-native';

import { ChevronDown, ChevronUp } from '@/components/icons';
import { obColors, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type FoldLinkProps = {
  text: string;
  /** What a screen reader says in place of the text. */
  spoken?: string;
  isOpen: boolean;
  onToggle: () => void;
  testID: string;
};

/** Opens and folds what stands below it. */
export const FoldLink = ({ text, spoken = text, isOpen, onToggle, testID }: FoldLinkProps) => (
  <Pressable
    accessibilityLabel={spoken}
    accessibilityRole="button"
    aria-expanded={isOpen}
    onPress={onToggle}
    style={({ pressed }) => [styles.link, pressed && styles.pressed]}
    testID={testID}
  >
    <Text style={styles.text}>{text}</Text>
    {isOpen ? (
      <ChevronUp color={obColors.action} size={18} />
    ) : (
      <ChevronDown color={obColors.action} size={18} />
    )}
  </Pressable>
);

const styles = StyleSheet.create({
  link: {
    alignItems: 'center',
    alignSelf: 'flex-start',
    flexDirection: 'row',
    gap: spacing.xs,
    minHeight: obSize.target,
  },
  pressed: { opacity: 0.7 },
  text: { ...obType.label, color: obColors.action, flexShrink: 1 },
});
