import { useRouter } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { recurringVisitWords, shortDay, visitColor } from '@/areas/plans/repeats/recurring-copy';
import { MorePages } from '@/components/MorePages';
import { Revealed } from '@/components/RevealingScrollView';
import { StatusLine } from '@/components/StatusLine';
import { TextLink } from '@/components/TextLink';
import { obColors, obType } from '@/components/theme/original-blue';
import { borderWidth, layout, spacing } from '@/components/theme/tokens';
import { customerBookingRoute } from '@/constants/routes';
import { usePages } from '@/hooks/usePages';
import { recurringVisitsQuery } from '@/services/repeats/repeats.cache';
import type { RecurringVisit } from '@/services/repeats/repeats.types';

const FAILURE = 'History could not be loaded. Tap to retry.';

export function VisitHistory({ planId, isHeld }: { planId: string; isHeld: boolean }) {
  const visits = usePages(recurringVisitsQuery(planId));
  const { data, isFetching, isError, refetch } = visits.read;
  const content = () => {
    if (!data && isFetching) return <StatusLine>Loading booking history…</StatusLine>;
    return (
      <View style={styles.history}>
        {isError && !isFetching ? (
          <TextLink
            appearance="original-blue"
            onPress={() => void refetch()}
            spoken="Retry recurring booking history"
            text={FAILURE}
          />
        ) : null}
        {data?.length === 0 ? (
          <View accessible>
            <Text style={styles.strong}>No visits yet.</Text>
            <Text style={styles.text}>Visits show here once the series starts.</Text>
          </View>
        ) : null}
        {data?.map((visit) => (
          <Visit isHeld={isHeld} key={visit.id} visit={visit} />
        ))}
        <MorePages
          busyTitle="Loading more…"
          failure="History could not be loaded."
          list={visits}
          spoken="Load more recurring booking history"
          title="Load More History"
        />
      </View>
    );
  };
  // It stands at the end of the page: without this, nothing is seen to open there.
  return <Revealed call={data ? 2 : 1}>{content()}</Revealed>;
}

function Visit({ visit, isHeld }: { visit: RecurringVisit; isHeld: boolean }) {
  const router = useRouter();
  const { bookingId, scheduledDate, failureReason, status } = visit;
  const word = recurringVisitWords(status, isHeld);
  const day = shortDay(scheduledDate);
  const content = (
    <>
      <View style={styles.start}>
        <Text style={styles.strong}>{day}</Text>
        {failureReason ? <Text style={styles.reason}>{failureReason}</Text> : null}
      </View>
      <View style={styles.end}>
        <Text style={[styles.word, { color: visitColor(status) }]}>{word}</Text>
        {bookingId ? <Text style={styles.link}>Open booking</Text> : null}
      </View>
    </>
  );
  if (!bookingId)
    return (
      <View accessible style={styles.visit}>
        {content}
      </View>
    );
  return (
    <Pressable
      accessibilityHint={`${day}, ${word}`}
      accessibilityLabel={`Open booking from ${scheduledDate}`}
      accessibilityRole="button"
      onPress={() => router.push(customerBookingRoute(bookingId))}
      style={({ pressed }) => [styles.visit, pressed && styles.pressed]}
    >
      {content}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  history: { gap: spacing.sm },
  visit: {
    alignContent: 'center',
    alignItems: 'center',
    borderBottomColor: obColors.line,
    borderBottomWidth: borderWidth.thin,
    columnGap: spacing.base,
    flexDirection: 'row',
    flexWrap: 'wrap',
    minHeight: layout.rowMinHeight,
    paddingVertical: spacing.sm,
  },
  pressed: { opacity: 0.7 },
  start: { flexBasis: 130, flexGrow: 1, flexShrink: 1 },
  // Below the day where both don't fit: a reason needs room to be read.
  end: { alignItems: 'flex-end', flexShrink: 1, marginLeft: 'auto' },
  strong: { ...obType.metaStrong, color: obColors.ink },
  text: { ...obType.meta, color: obColors.inkBody },
  reason: { ...obType.small, color: obColors.danger },
  word: { ...obType.metaStrong, textAlign: 'right' },
  link: { ...obType.small, color: obColors.action },
});
