import { StyleSheet, Text, View } from 'react-native';

import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type AmountRowProps = {
  label: string;
  /** Under the label. */
  detail?: string;
  value: string;
  /** What a screen reader says in place of the value. */
  spokenValue?: string;
  /** What the other rows come to. */
  strong?: boolean;
  testID?: string;
};

/** What something is or costs, at the end of its line; a long value moves below. */
export const AmountRow = ({
  label,
  detail,
  value,
  spokenValue = value,
  strong = false,
  testID,
}: AmountRowProps) => (
  <View
    accessibilityLabel={[label, detail, spokenValue].filter(Boolean).join(', ')}
    accessible
    style={[styles.row, strong && styles.box]}
    testID={testID}
  >
    <View style={styles.words}>
      <Text style={[styles.label, strong && styles.strong]}>{label}</Text>
      {detail ? <Text style={styles.detail}>{detail}</Text> : null}
    </View>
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
  words: { flexShrink: 1 },
  label: { ...obType.body, color: obColors.inkBody },
  detail: { ...obType.small, color: obColors.inkBody },
  value: {
    ...obType.bodyStrong,
    color: obColors.ink,
    fontVariant: ['tabular-nums'],
    marginLeft: 'auto',
  },
  strong: { ...obType.title, color: obColors.ink },
});
