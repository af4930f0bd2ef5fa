import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { IconComponent } from '@/components/icons';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type DetailProps = { icon: IconComponent; label: string; children: ReactNode };

/** One thing that a quote says, with its label. */
export const Detail = ({ icon: Icon, label, children }: DetailProps) => (
  <View style={styles.row}>
    <View aria-hidden style={styles.tile}>
      <Icon color={obColors.action} size={16} />
    </View>
    <View style={styles.words}>
      <Text style={styles.label}>{label}</Text>
      {children}
    </View>
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing.md },
  tile: {
    alignItems: 'center',
    backgroundColor: obColors.soft,
    borderRadius: obRadius.field,
    height: 32,
    justifyContent: 'center',
    width: 32,
  },
  words: { flex: 1, gap: 2 },
  label: { ...obType.metaStrong, color: obColors.ink },
});
