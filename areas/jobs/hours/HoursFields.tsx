import { StyleSheet, Text, View } from 'react-native';

import { ColumnInput } from '@/components/ColumnInput';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { DEFAULT_CUSTOM_END, DEFAULT_CUSTOM_START } from '@/utils/day-hours';

type Hours = { startTime: string; endTime: string };

type HoursFieldsProps = Hours & {
  /** What a screen reader says before "start time in HH:MM". */
  of: string;
  onChange: (change: Partial<Hours>) => void;
};

/** Two times to type, from and to. */
export function HoursFields({ of, startTime, endTime, onChange }: HoursFieldsProps) {
  const field = {
    appearance: 'original-blue',
    autoCorrect: false,
    keyboardType: 'numbers-and-punctuation',
    maxLength: 5,
  } as const;
  return (
    <View style={styles.fields}>
      <View style={styles.field}>
        <ColumnInput
          {...field}
          accessibilityLabel={`${of} start time in HH:MM`}
          onChangeText={(text) => onChange({ startTime: text })}
          placeholder={DEFAULT_CUSTOM_START}
          value={startTime}
        />
      </View>
      <Text style={styles.to}>to</Text>
      <View style={styles.field}>
        <ColumnInput
          {...field}
          accessibilityLabel={`${of} end time in HH:MM`}
          onChangeText={(text) => onChange({ endTime: text })}
          placeholder={DEFAULT_CUSTOM_END}
          value={endTime}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  fields: { alignItems: 'center', flexDirection: 'row', gap: spacing.md },
  field: { flex: 1, maxWidth: 160 },
  to: { ...obType.body, color: obColors.inkBody },
});
