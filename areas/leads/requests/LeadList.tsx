import type { ReactElement, ReactNode } from 'react';
import { FlatList, RefreshControl, StyleSheet, View } from 'react-native';

import type { PagedList } from '@/areas/leads/requests/usePagedList';
import { ErrorState } from '@/components/ErrorState';
import { SkeletonCard } from '@/components/Skeleton';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { getErrorMessage } from '@/services/http/error-message';

const MAX_WIDTH = 1200;
const GAP = spacing.md;

type LeadListProps<Item> = {
  list: PagedList<Item>;
  label: string;
  /** Above the cards, whatever becomes of them. */
  header: ReactNode;
  columns: 1 | 2;
  keyOf: (item: Item) => string;
  renderCard: (item: Item) => ReactElement;
  /** How many cards seem to load. */
  placeholders: number;
  /** In place of the cards when there are none. */
  empty: ReactNode;
  /** What a failure says when the service gave no reason. */
  failure: string;
  footer?: ReactElement | null;
  onRefresh?: () => void;
};

/** The cards of one view of the Requests screen, with what stands there while there are none. */
export function LeadList<Item>({
  list,
  label,
  header,
  columns,
  keyOf,
  renderCard,
  placeholders,
  empty,
  failure,
  footer,
  onRefresh = list.readAgain,
}: LeadListProps<Item>) {
  const gutter = usePhoneGutter();
  const hasFailed = list.error !== null;
  return (
    <FlatList
      // The number of columns of a list can't change.
      key={columns}
      accessibilityLabel={label}
      columnWrapperStyle={columns > 1 ? styles.line : undefined}
      contentContainerStyle={[styles.page, { paddingHorizontal: gutter }]}
      data={hasFailed ? [] : list.items}
      // Two screens full; the others follow.
      initialNumToRender={6}
      keyExtractor={keyOf}
      ListEmptyComponent={
        hasFailed ? (
          <ErrorState
            appearance="original-blue"
            message={getErrorMessage(list.error, failure)}
            onRetry={list.readAgain}
          />
        ) : list.isLoading ? (
          <View accessibilityLabel="Loading">
            {Array.from({ length: placeholders }, (_, index) => (
              <SkeletonCard key={index} />
            ))}
          </View>
        ) : (
          <>{empty}</>
        )
      }
      ListFooterComponent={hasFailed ? null : footer}
      ListHeaderComponent={<View style={styles.header}>{header}</View>}
      numColumns={columns}
      onEndReached={list.readMore}
      onEndReachedThreshold={0.4}
      refreshControl={
        <RefreshControl
          colors={[obColors.action]}
          onRefresh={onRefresh}
          refreshing={list.isReadingAgain}
        />
      }
      renderItem={({ item }) => (
        <View style={columns > 1 ? styles.half : styles.whole}>{renderCard(item)}</View>
      )}
      showsVerticalScrollIndicator={false}
    />
  );
}

const styles = StyleSheet.create({
  page: {
    alignSelf: 'center',
    flexGrow: 1,
    maxWidth: MAX_WIDTH,
    paddingBottom: spacing.lg,
    width: '100%',
  },
  header: { gap: spacing.md, paddingBottom: spacing.md },
  whole: { paddingBottom: GAP },
  // Half of the line each, also for a card that stands alone in the last one.
  line: { marginHorizontal: -GAP / 2 },
  half: { paddingBottom: GAP, paddingHorizontal: GAP / 2, width: '50%' },
});
