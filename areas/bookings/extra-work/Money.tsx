import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { NamedBox } from '@/components/NamedBox';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type MoneyRowProps = { label: string; value: string; isTotal?: boolean };

export const MoneyRow = ({ label, value, isTotal = false }: MoneyRowProps) => (
  <View style={styles.row}>
    <Text style={[styles.label, isTotal && styles.total]}>{label}</Text>
    <Text style={[styles.value, isTotal && styles.total]}>{value}</Text>
  </View>
);

export const MoneyBox = ({ label, children }: { label: string; children: ReactNode }) => (
  <NamedBox accessibilityLabel={label} style={styles.box}>
    {children}
  </NamedBox>
);

const styles = StyleSheet.create({
  box: {
    backgroundColor: obColors.card,
    borderRadius: obRadius.button,
    gap: spacing.sm,
    padding: spacing.md,
  },
  row: { alignItems: 'baseline', columnGap: spacing.md, flexDirection: 'row' },
  label: { ...obType.meta, color: obColors.inkBody, flex: 1 },
  value: { ...obType.metaStrong, color: obColors.ink },
  total: { ...obType.title, color: obColors.ink },
});
