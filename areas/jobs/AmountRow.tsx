import { StyleSheet, Text, View } from 'react-native';

import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type AmountRowProps = {
  label: string;
  value: string;
  /** What the other rows come to. */
  strong?: boolean;
};

/** What something is or costs, at the end of its line; a long value moves below. */
export const AmountRow = ({ label, value, strong = false }: AmountRowProps) => (
  <View
    accessibilityLabel={`${label}, ${value}`}
    accessible
    style={[styles.row, strong && styles.box]}
  >
    <Text style={[styles.label, strong && styles.strong]}>{label}</Text>
    <Text style={[styles.value, strong && styles.strong]}>{value}</Text>
  </View>
);

const styles = StyleSheet.create({
  row: {
    alignItems: 'baseline',
    columnGap: spacing.md,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    paddingVertical: spacing.xs,
  },
  box: {
    backgroundColor: obColors.soft,
    borderRadius: obRadius.button,
    marginTop: spacing.xs,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.md,
  },
  label: { ...obType.body, color: obColors.inkBody, flexShrink: 1 },
  value: {
    ...obType.bodyStrong,
    color: obColors.ink,
    fontVariant: ['tabular-nums'],
    marginLeft: 'auto',
  },
  strong: { ...obType.title, color: obColors.ink },
});
