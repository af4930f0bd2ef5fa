import { StyleSheet, View } from 'react-native';

import { ReviewList, REVIEWS_FAILED } from '@/areas/provider-tools/reviews/ReviewList';
import { useOwnReviews } from '@/areas/provider-tools/reviews/useOwnReviews';
import { EmptyState } from '@/components/EmptyState';
import { ErrorState } from '@/components/ErrorState';
import { Star } from '@/components/icons';
import { LoadingBlock } from '@/components/LoadingBlock';
import { Screen } from '@/components/Screen';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { useResponsive } from '@/hooks/useResponsive';

/** What customers wrote about a Service Provider, to answer or to report. */
export function ProviderReviewsScreen() {
  const { isDesktop } = useResponsive();
  return (
    <Screen fallback={Routes.PROVIDER_TABS.PROVIDER_PROFILE} title="Reviews">
      <View style={[styles.area, isDesktop && styles.column]} testID="reviews-keyboard-area">
        <Body />
      </View>
    </Screen>
  );
}

function Body() {
  const list = useOwnReviews();
  const { reviews, summary } = list;
  if (reviews.length === 0 && list.isReading)
    return <LoadingBlock cards={3} name="Loading your reviews" isPage style={styles.loading} />;
  if (reviews.length === 0 && (list.hasFirstReadFailed || list.hasRefreshFailed))
    return (
      <ErrorState appearance="original-blue" onRetry={list.readAgain} title={REVIEWS_FAILED} />
    );
  if (reviews.length === 0 || !summary?.totalReviews)
    return (
      <EmptyState
        appearance="original-blue"
        icon={<Star color={obColors.inkMuted} size={40} />}
        title="No reviews yet"
      />
    );
  return <ReviewList list={list} summary={summary} />;
}

const styles = StyleSheet.create({
  area: { flex: 1 },
  column: { alignSelf: 'center', maxWidth: 720, width: '100%' },
  loading: { paddingVertical: spacing.base },
});
