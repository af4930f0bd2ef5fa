import { StyleSheet, Text, View } from 'react-native';

import { fillWeek } from '@/areas/earnings/manila-days';
import type { Earnings } from '@/areas/earnings/tab/useEarnings';
import { Skeleton } from '@/components/Skeleton';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { useMinute } from '@/hooks/useNow';
import { formatPHP } from '@/utils/money';

/** The two sums that somebody looks for in the evening. */
export function DayAndWeek({ earnings: { week } }: { earnings: Pick<Earnings, 'week'> }) {
  const now = useMinute();
  const days = week.data && fillWeek(week.data, now);
  const sum = (amounts: { amount: number }[] | undefined) =>
    amounts && formatPHP(amounts.reduce((total, { amount }) => total + amount, 0));
  return (
    <View style={styles.card} testID="earnings-day-and-week">
      <Sum isLoading={week.isPending} label="Earned today" value={sum(days?.slice(-1))} />
      <Sum isLoading={week.isPending} label="Last 7 days" value={sum(days)} />
    </View>
  );
}

type SumProps = { label: string; value: string | undefined; isLoading: boolean };

const Sum = ({ label, value, isLoading }: SumProps) => (
  <View
    accessibilityLabel={`${label}, ${value ?? (isLoading ? 'loading' : 'unavailable')}`}
    accessible
    style={styles.sum}
  >
    <Text style={styles.label}>{label}</Text>
    {value ? (
      <Text adjustsFontSizeToFit numberOfLines={1} style={styles.value}>
        {value}
      </Text>
    ) : isLoading ? (
      <Skeleton height={obType.titleLarge.lineHeight} width={112} />
    ) : (
      <Text style={styles.label}>Unavailable</Text>
    )}
  </View>
);

const styles = StyleSheet.create({
  card: {
    backgroundColor: obColors.card,
    borderRadius: obRadius.card,
    columnGap: spacing.base,
    // Large sums stand below each other rather than being cut.
    flexDirection: 'row',
    flexWrap: 'wrap',
    padding: spacing.base,
    rowGap: spacing.md,
  },
  sum: { flexGrow: 1, gap: spacing.xs, maxWidth: '100%' },
  label: { ...obType.meta, color: obColors.inkBody },
  value: { ...obType.titleLarge, color: obColors.ink, fontVariant: ['tabular-nums'] },
});
