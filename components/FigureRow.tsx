import { StyleSheet, Text, View } from 'react-native';

import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

export type Figure = { value: string; label: string; color?: string };

/** Figures side by side, each over the words that say what it counts. */
export function FigureRow({ figures }: { figures: readonly Figure[] }) {
  return (
    <View style={styles.row}>
      {figures.map(({ value, label, color = obColors.ink }) => (
        <View key={label} accessible style={styles.figure}>
          <Text style={[styles.value, { color }]}>{value}</Text>
          <Text style={styles.label}>{label}</Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  figure: {
    alignItems: 'center',
    backgroundColor: obColors.card,
    borderRadius: obRadius.card,
    flexGrow: 1,
    maxWidth: '100%',
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.md,
  },
  value: { ...obType.title, textAlign: 'center' },
  label: { ...obType.small, color: obColors.inkBody, textAlign: 'center' },
});
