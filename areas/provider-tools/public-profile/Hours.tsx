import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { SectionTitle } from '@/components/SectionTitle';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import type { WeeklyHoursDay } from '@/services/provider/provider-self.types';
import { DAY_SHORT, describeDayHours } from '@/utils/day-hours';

const placeFromMonday = ({ dayOfWeek }: WeeklyHoursDay) => (dayOfWeek + 6) % 7;

/** The days with hours, from Monday on. */
export function Hours({ schedule }: { schedule: readonly WeeklyHoursDay[] }) {
  const router = useRouter();
  const days = schedule
    .filter(({ isAvailable }) => isAvailable)
    .sort((one, other) => placeFromMonday(one) - placeFromMonday(other));
  const way = days.length > 0 ? 'Edit hours' : 'Add hours';
  return (
    <View style={styles.section} testID="public-profile-hours">
      <SectionTitle
        link={{ label: way, spoken: way, onPress: () => router.push(Routes.PROVIDER.SCHEDULE) }}
        title="Hours"
      />
      {days.map((day) => (
        <View key={day.dayOfWeek} accessible style={styles.day}>
          <Text style={styles.name}>{DAY_SHORT[day.dayOfWeek]}</Text>
          <Text style={styles.hours}>{describeDayHours(day)}</Text>
        </View>
      ))}
      {days.length === 0 ? (
        <>
          <Text style={styles.none}>No hours set.</Text>
          <Text style={styles.note}>Customers see your hours here. Requests still reach you.</Text>
        </>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  day: { flexDirection: 'row', gap: spacing.base, justifyContent: 'space-between' },
  name: { ...obType.bodyStrong, color: obColors.ink },
  hours: { ...obType.body, color: obColors.inkBody, flexShrink: 1, textAlign: 'right' },
  none: { ...obType.body, color: obColors.inkMuted },
  note: { ...obType.meta, color: obColors.inkBody },
});
