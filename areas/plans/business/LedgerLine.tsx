import { type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { obColors, obType } from '@/components/theme/original-blue';
import { borderWidth, layout, spacing } from '@/components/theme/tokens';

type LedgerLineProps = {
  title: string;
  details: readonly (string | null)[];
  amount: string;
  /** After the amount. */
  end?: ReactNode;
};

/** A line of a statement: what it is for, and its amount at the end, or below where both don't fit. */
export const LedgerLine = ({ title, details, amount, end }: LedgerLineProps) => (
  <View style={styles.line}>
    <View style={styles.words}>
      <Text style={styles.title}>{title}</Text>
      {details.map((text) =>
        text ? (
          <Text key={text} style={styles.text}>
            {text}
          </Text>
        ) : null,
      )}
    </View>
    <View style={styles.amount}>
      <Text style={styles.title}>{amount}</Text>
      {end}
    </View>
  </View>
);

const styles = StyleSheet.create({
  line: {
    alignItems: 'center',
    borderBottomColor: obColors.line,
    borderBottomWidth: borderWidth.thin,
    columnGap: spacing.md,
    flexDirection: 'row',
    flexWrap: 'wrap',
    minHeight: layout.rowMinHeight,
    paddingVertical: spacing.sm,
  },
  words: { flexBasis: 180, flexGrow: 1, flexShrink: 1 },
  title: { ...obType.bodyStrong, color: obColors.ink },
  text: { ...obType.meta, color: obColors.inkBody },
  amount: { alignItems: 'center', flexDirection: 'row', gap: spacing.xs, marginLeft: 'auto' },
});
