import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { AlertTriangle } from '@/components/icons';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type BoxProps = { title?: string; line: string; children?: ReactNode };

/** Something that stands in the way of the booking, and what can be done about it. */
export const Box = ({ title, line, children }: BoxProps) => (
  <View accessibilityLiveRegion="polite" accessibilityRole="alert" style={styles.box}>
    <View style={styles.row}>
      <View aria-hidden>
        <AlertTriangle color={obColors.oatInk} size={22} />
      </View>
      <View style={styles.words}>
        {title ? <Text style={styles.title}>{title}</Text> : null}
        <Text style={styles.line}>{line}</Text>
      </View>
    </View>
    {children}
  </View>
);

const styles = StyleSheet.create({
  box: {
    backgroundColor: obColors.oat,
    borderRadius: obRadius.card,
    gap: spacing.md,
    padding: spacing.base,
  },
  row: { flexDirection: 'row', gap: spacing.md },
  words: { flex: 1, gap: spacing.xs },
  title: { ...obType.bodyStrong, color: obColors.ink },
  line: { ...obType.body, color: obColors.ink },
});
