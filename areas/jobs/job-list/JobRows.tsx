import { useRouter } from 'expo-router';
import { FlatList, RefreshControl, StyleSheet, View } from 'react-native';

import { BookingPagesFooter } from '@/areas/job-state/BookingPagesFooter';
import { JobRow } from '@/areas/jobs/job-list/JobRow';
import { NoJobs } from '@/areas/jobs/job-list/ListStates';
import type { JobList } from '@/areas/jobs/job-list/useJobList';
import { providerJobRoute } from '@/areas/jobs/job-routes';
import { NbiStatusBanner } from '@/areas/leads/NbiStatusBanner';
import { LONG_LIST } from '@/components/long-list';
import { obColors } from '@/components/theme/original-blue';
import { layout, spacing } from '@/components/theme/tokens';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';

const WIDE_FROM = 820;
const GAP = spacing.md;

/** The jobs that were read, one under the other, and in two columns where there is room. */
export function JobRows({ list }: { list: JobList }) {
  const router = useRouter();
  const gutter = usePhoneGutter();
  const isWide = useResponsive().width >= WIDE_FROM;
  const columns = isWide && list.bookings.length >= 2 ? 2 : 1;
  const single = isWide ? styles.wideRow : undefined;
  return (
    <FlatList
      {...LONG_LIST}
      // Another list begins at its top, and the number of columns of a list can't change.
      key={`${list.name}-${columns}`}
      accessibilityLabel="Jobs"
      columnWrapperStyle={columns > 1 ? styles.line : undefined}
      contentContainerStyle={[styles.page, { paddingHorizontal: gutter }]}
      data={list.bookings}
      initialNumToRender={10}
      keyExtractor={({ id }) => id}
      ListEmptyComponent={<NoJobs list={list} />}
      ListFooterComponent={
        <BookingPagesFooter end="No more jobs" list={list} retrySpoken="Retry loading jobs" />
      }
      ListHeaderComponent={
        <View style={styles.header}>
          <NbiStatusBanner />
        </View>
      }
      numColumns={columns}
      onEndReached={list.readOn}
      onEndReachedThreshold={0.3}
      refreshControl={
        <RefreshControl
          colors={[obColors.action]}
          onRefresh={list.readAgain}
          refreshing={list.isReadingAgain}
        />
      }
      removeClippedSubviews
      renderItem={({ item }) => (
        <View style={columns > 1 ? styles.half : single}>
          <JobRow
            isCard={columns > 1}
            job={item}
            onPress={() => router.push(providerJobRoute(item.id))}
            style={columns > 1 && styles.filling}
          />
        </View>
      )}
      testID="provider-jobs-list"
    />
  );
}

const styles = StyleSheet.create({
  page: {
    alignSelf: 'center',
    maxWidth: layout.listMaxWidth,
    paddingBottom: spacing.lg,
    width: '100%',
  },
  header: { paddingTop: spacing.md },
  wideRow: { maxWidth: 680 },
  // Half of the line each, also for a card that stands alone in the last one.
  line: { marginHorizontal: -GAP / 2 },
  half: { paddingBottom: GAP, paddingHorizontal: GAP / 2, width: '50%' },
  filling: { flexGrow: 1 },
});
