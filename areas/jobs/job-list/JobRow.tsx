import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';

import { jobRowWords } from '@/areas/jobs/job-list/job-row-words';
import { ChevronRight } from '@/components/icons';
import { ObStatusTag } from '@/components/ObStatusTag';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import { useMinute } from '@/hooks/useNow';
import { useRequestConfig } from '@/hooks/useRequestConfig';
import type { Booking } from '@/services/bookings/booking.types';

type JobRowProps = {
  job: Booking;
  /** With a border around it, where two stand side by side. */
  isCard: boolean;
  style?: StyleProp<ViewStyle>;
  onPress: () => void;
};

/** One job of the Jobs tab: what, when, for whom, how it stands and what it pays. */
export function JobRow({ job, isCard, style, onPress }: JobRowProps) {
  const { requestTimeWindows } = useRequestConfig();
  const words = jobRowWords(job, requestTimeWindows, useMinute());
  const { tag } = words;
  return (
    <Pressable
      accessibilityLabel={words.spoken}
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [
        styles.job,
        isCard ? styles.card : styles.row,
        style,
        pressed && styles.pressed,
      ]}
      testID={`provider-job-${job.id}`}
    >
      <View style={styles.ends}>
        <Text style={styles.service}>{words.service}</Text>
        <ChevronRight color={obColors.inkMuted} size={20} />
      </View>
      <Text style={styles.when}>{words.when}</Text>
      {words.customer ? <Text style={styles.customer}>{words.customer}</Text> : null}
      <View style={[styles.ends, styles.wrapping]}>
        <ObStatusTag
          accessibilityLabel={`Status: ${tag.label}`}
          label={tag.label}
          tone={tag.tone}
        />
        {words.price ? <Text style={styles.price}>{words.price}</Text> : null}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  job: { gap: 2, minHeight: 72, paddingVertical: spacing.base },
  row: { borderBottomColor: obColors.line, borderBottomWidth: borderWidth.hairline },
  card: {
    backgroundColor: obColors.surface,
    borderColor: obColors.line,
    borderRadius: obRadius.card,
    borderWidth: borderWidth.thin,
    paddingHorizontal: spacing.base,
  },
  pressed: { opacity: 0.7 },
  ends: { alignItems: 'center', flexDirection: 'row', justifyContent: 'space-between' },
  // Side by side as long as both have room.
  wrapping: {
    columnGap: spacing.base,
    flexWrap: 'wrap',
    marginTop: spacing.xs,
    rowGap: spacing.xs,
  },
  service: { ...obType.bodyStrong, color: obColors.ink, flex: 1 },
  when: { ...obType.meta, color: obColors.ink },
  customer: { ...obType.meta, color: obColors.inkBody },
  price: { ...obType.metaStrong, color: obColors.ink, fontVariant: ['tabular-nums'] },
});
