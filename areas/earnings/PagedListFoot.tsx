import { StyleSheet, View } from 'react-native';

import type { PagedList } from '@/areas/earnings/paged-list';
import { Button } from '@/components/Button';
import { RetryLine } from '@/components/RetryLine';
import { spacing } from '@/components/theme/tokens';

type PagedListFootProps = {
  list: Omit<PagedList<{ id: string }>, 'items'>;
  /** What the list holds: "transactions". */
  things: string;
};

/** Under a list that comes in pages: the way to the next one. */
export function PagedListFoot({ list, things }: PagedListFootProps) {
  if (!list.hasMore || list.hasRefreshFailed) return null;
  return (
    <View style={styles.foot}>
      {list.hasMoreFailed ? (
        <RetryLine
          appearance="original-blue"
          card="pale"
          onRetry={list.readMore}
          spoken={`Try again to load more ${things}`}
          text={`Couldn't load more ${things}.`}
          way="link"
        />
      ) : (
        <Button
          appearance="original-blue"
          disabled={list.isReading}
          loading={list.isReadingMore}
          onPress={list.readMore}
          title="Show more"
          variant="outline"
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ foot: { paddingTop: spacing.base } });
