import { StyleSheet, View } from 'react-native';

import {
  REQUESTS_MORE_FAILED,
  REQUESTS_REFRESH_FAILED,
  REQUESTS_TRY_AGAIN,
} from '@/areas/job-state/customer-requests-copy';
import type { BookingPages } from '@/areas/job-state/useBookingPages';
import { PaginationLoader } from '@/components/PaginationLoader';
import { RetryCard } from '@/components/RetryLine';
import { spacing } from '@/components/theme/tokens';

type BookingPagesFooterProps = {
  list: BookingPages;
  /** What stands under the last one. */
  end: string;
  /** What a screen reader says of the button that reads again. */
  retrySpoken: string;
};

/** Under a list of bookings: whether more will come, or what couldn't be read. */
export function BookingPagesFooter({ list, end, retrySpoken }: BookingPagesFooterProps) {
  if (list.bookings.length === 0) return null;
  if (list.hasAnyReadFailed) {
    return (
      <View style={styles.failure}>
        <RetryCard
          isBusy={list.isReadingMore || list.isReadingAgain}
          label={REQUESTS_TRY_AGAIN}
          onRetry={list.hasMoreFailed ? list.readMore : list.readAgain}
          spoken={retrySpoken}
          text={list.hasMoreFailed ? REQUESTS_MORE_FAILED : REQUESTS_REFRESH_FAILED}
        />
      </View>
    );
  }
  return <PaginationLoader endLabel={end} hasMore={list.hasMore} loading={list.isReadingMore} />;
}

const styles = StyleSheet.create({ failure: { paddingTop: spacing.base } });
