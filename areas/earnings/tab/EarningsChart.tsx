import { StyleSheet, Text, View } from 'react-native';

import {
  dayOfMonth,
  type DayAmount,
  weekdayName,
  weekdayShort,
} from '@/areas/earnings/manila-days';
import { obColors, obFont, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { manilaDayKey } from '@/utils/manila-date';
import { formatPHP } from '@/utils/money';

const TRACK_HEIGHT = 112;

/** What a screen reader says in place of the bars. */
export function chartSummary(days: readonly DayAmount[]): string {
  const total = days.reduce((sum, { amount }) => sum + amount, 0);
  if (total <= 0) return `Last ${days.length} days, no earnings.`;
  const best = days.reduce((most, day) => (day.amount > most.amount ? day : most));
  return `Last ${days.length} days, ${formatPHP(total)} in total. Best day ${weekdayName(best.day)}, ${formatPHP(best.amount)}.`;
}

/** One bar for each day, the oldest first. */
export function EarningsChart({ days, now }: { days: readonly DayAmount[]; now: number }) {
  const most = Math.max(1, ...days.map(({ amount }) => amount));
  const today = manilaDayKey(now);
  return (
    <View
      accessibilityLabel={chartSummary(days)}
      accessibilityRole="image"
      accessible
      style={styles.chart}
    >
      {days.map(({ day, amount }) => (
        <View aria-hidden key={day} style={styles.column}>
          <View style={styles.track}>
            <View
              style={[
                styles.bar,
                amount > 0 && styles.earned,
                { height: amount > 0 ? Math.max(4, (amount / most) * TRACK_HEIGHT) : 2 },
              ]}
              testID={`earnings-bar-${day}`}
            />
          </View>
          {[weekdayShort(day), dayOfMonth(day)].map((label) => (
            <Text
              key={label}
              maxFontSizeMultiplier={1.3}
              numberOfLines={1}
              style={[styles.label, day === today && styles.today]}
            >
              {label}
            </Text>
          ))}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  chart: { alignItems: 'flex-end', flexDirection: 'row', gap: spacing.xs, paddingTop: spacing.sm },
  column: { alignItems: 'center', flex: 1 },
  track: {
    height: TRACK_HEIGHT,
    justifyContent: 'flex-end',
    marginBottom: spacing.xs,
    maxWidth: 40,
    width: '70%',
  },
  bar: { backgroundColor: obColors.line, borderTopLeftRadius: 6, borderTopRightRadius: 6 },
  earned: { backgroundColor: obColors.action },
  label: { ...obType.small, color: obColors.inkMuted },
  today: { color: obColors.ink, fontFamily: obFont.bold },
});
