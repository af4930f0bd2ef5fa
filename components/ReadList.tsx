import type { ReactElement, ReactNode } from 'react';
import { FlatList, RefreshControl, StyleSheet, View } from 'react-native';

import { ErrorState } from '@/components/ErrorState';
import { LoadingBlock } from '@/components/LoadingBlock';
import { LONG_LIST } from '@/components/long-list';
import { RetryCard } from '@/components/RetryLine';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { usePull } from '@/hooks/usePull';

type ReadListProps<Item> = {
  /** Of a `useQuery`, or of `usePages`. */
  read: {
    data: Item[] | undefined;
    isFetching: boolean;
    isRefetchError: boolean;
    refetch: () => Promise<unknown>;
  };
  /** Those of them that are shown; all unless given. */
  items?: Item[];
  keyOf: (item: Item, index: number) => string;
  renderItem: (item: Item) => ReactElement;
  /** What a screen reader calls the list. */
  name: string;
  /** Stands above, whatever becomes of the list. */
  head?: ReactNode;
  /** In place of a list that has nothing. */
  empty: ReactElement;
  /** Why there is none after a failed read; with words for a screen reader it is the title itself. */
  failure: string | { title: string; retrySpoken: string };
  /** Above a list that couldn't be read again; the same words unless given. */
  notRefreshed?: { text: string; spoken?: string };
  /** Stands below the last item: the way to further pages. */
  foot?: ReactNode;
  /** Somebody comes near the end of what is loaded. */
  onEnd?: () => void;
  skeletons?: number;
  columns?: 1 | 2;
  maxWidth: number;
  testID?: string;
};

/** A list of the service with all that may become of its read. Pulling it down reads it again. */
export function ReadList<Item>({
  read,
  items = read.data ?? [],
  keyOf,
  renderItem,
  name,
  head,
  empty,
  failure,
  notRefreshed = { text: typeof failure === 'string' ? failure : failure.title },
  foot,
  onEnd,
  skeletons,
  columns = 1,
  maxWidth,
  testID,
}: ReadListProps<Item>) {
  const gutter = usePhoneGutter();
  const pull = usePull(read.refetch);
  const readAgain = pull.onRefresh;
  const isRead = read.data !== undefined;

  const whyEmpty = () => {
    if (read.data) return empty;
    if (read.isFetching) return <LoadingBlock cards={skeletons} name={`Loading: ${name}`} />;
    return (
      <ErrorState
        appearance="original-blue"
        onRetry={readAgain}
        {...(typeof failure === 'string'
          ? { message: failure }
          : { title: failure.title, actionAccessibilityLabel: failure.retrySpoken })}
      />
    );
  };
  return (
    <FlatList
      {...LONG_LIST}
      // The number of columns of a list can't change.
      key={columns}
      accessibilityLabel={name}
      columnWrapperStyle={columns > 1 ? styles.line : undefined}
      contentContainerStyle={[styles.page, { maxWidth, paddingHorizontal: gutter }]}
      data={items}
      initialNumToRender={8}
      keyboardShouldPersistTaps="handled"
      keyExtractor={keyOf}
      ListEmptyComponent={whyEmpty()}
      ListFooterComponent={items.length > 0 ? <>{foot}</> : null}
      ListHeaderComponent={
        <View style={head || read.isRefetchError ? styles.head : undefined}>
          {head}
          {read.isRefetchError ? (
            <RetryCard isBusy={read.isFetching} onRetry={readAgain} {...notRefreshed} />
          ) : null}
        </View>
      }
      numColumns={columns}
      onEndReached={onEnd}
      onEndReachedThreshold={0.4}
      // It stays from the start: it lies around the list, which would begin anew with it, without what is typed in its head.
      refreshControl={
        <RefreshControl
          colors={[obColors.action]}
          enabled={isRead}
          onRefresh={readAgain}
          refreshing={isRead && pull.refreshing}
        />
      }
      renderItem={({ item }) => (
        <View style={columns > 1 ? styles.half : styles.whole}>{renderItem(item)}</View>
      )}
      testID={testID}
    />
  );
}

const GAP = spacing.md;

const styles = StyleSheet.create({
  page: { alignSelf: 'center', flexGrow: 1, paddingVertical: spacing.base, width: '100%' },
  head: { gap: GAP, paddingBottom: spacing.base },
  whole: { paddingBottom: GAP },
  // Half of the line each, also for a card that stands alone in the last one.
  line: { marginHorizontal: -GAP / 2 },
  half: { paddingBottom: GAP, paddingHorizontal: GAP / 2, width: '50%' },
});
