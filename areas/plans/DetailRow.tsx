import { StyleSheet, Text, View } from 'react-native';

import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

/** One fact: what it is at the start of the line, and its value at the end, or below where both don't fit. */
export const DetailRow = ({ label, value }: { label: string; value: string }) => (
  <View accessible accessibilityLabel={`${label}: ${value}`} style={styles.row}>
    <Text style={styles.label}>{label}</Text>
    <Text style={styles.value}>{value}</Text>
  </View>
);

const styles = StyleSheet.create({
  row: { columnGap: spacing.base, flexDirection: 'row', flexWrap: 'wrap' },
  label: { ...obType.meta, color: obColors.inkBody },
  value: {
    ...obType.metaStrong,
    color: obColors.ink,
    flexShrink: 1,
    marginLeft: 'auto',
    textAlign: 'right',
  },
});
