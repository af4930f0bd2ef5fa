import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';

import { HoursFields } from '@/areas/jobs/hours/HoursFields';
import { CheckChip } from '@/components/CheckChip';
import { FieldError } from '@/components/FieldError';
import { NamedBox } from '@/components/NamedBox';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { WeeklyHoursDay } from '@/services/provider/provider-self.types';
import {
  applyDayMode,
  DAY_NAMES,
  dayHoursError,
  dayMode,
  type DayMode,
  describeDayHours,
  endsNextDay,
} from '@/utils/day-hours';

const MODES: readonly { mode: DayMode; label: string }[] = [
  { mode: 'closed', label: 'Closed' },
  { mode: 'allDay', label: '24 hours' },
  { mode: 'custom', label: 'Custom' },
];

type DayHoursRowProps = {
  day: WeeklyHoursDay;
  onChange: (day: WeeklyHoursDay) => void;
  style?: StyleProp<ViewStyle>;
  testID?: string;
};

/** One day of the week, open or closed, with its hours. */
export function DayHoursRow({ day, onChange, style, testID }: DayHoursRowProps) {
  const name = DAY_NAMES[day.dayOfWeek] ?? 'Day';
  const chosen = dayMode(day);
  const error = dayHoursError(day);
  return (
    <NamedBox accessibilityLabel={`${name} schedule`} style={[styles.row, style]} testID={testID}>
      <View style={styles.heading}>
        <Text style={styles.name}>{name}</Text>
        <Text
          style={[styles.summary, chosen === 'closed' && styles.closed]}
          testID={testID && `${testID}-summary`}
        >
          {error ? '' : describeDayHours(day)}
        </Text>
      </View>
      <View
        accessibilityLabel={`${name} hours`}
        accessibilityRole="radiogroup"
        style={styles.modes}
      >
        {MODES.map(({ mode, label }) => (
          <CheckChip
            key={mode}
            isChosen={mode === chosen}
            label={label}
            onPress={() => {
              if (mode !== chosen) onChange(applyDayMode(day, mode));
            }}
            paddingHorizontal={spacing.md}
            role="radio"
            spoken={`${name}: ${label}`}
            style={styles.mode}
          />
        ))}
      </View>
      {chosen === 'custom' ? (
        <HoursFields
          endTime={day.endTime}
          of={name}
          onChange={(change) => onChange({ ...day, ...change })}
          startTime={day.startTime}
        />
      ) : null}
      {chosen === 'custom' && !error && endsNextDay(day) ? (
        <Text style={styles.nextDay}>Ends next day</Text>
      ) : null}
      <FieldError appearance="original-blue" text={error} />
    </NamedBox>
  );
}

const styles = StyleSheet.create({
  row: { gap: spacing.sm, paddingVertical: spacing.base },
  heading: {
    columnGap: spacing.md,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
  },
  name: { ...obType.bodyStrong, color: obColors.ink },
  summary: { ...obType.body, color: obColors.ink },
  closed: { color: obColors.inkMuted },
  modes: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  mode: { flexGrow: 1 },
  nextDay: { ...obType.meta, color: obColors.inkBody },
});
