import { StyleSheet, View } from 'react-native';

import type { PagedList } from '@/areas/earnings/paged-list';
import { MorePages } from '@/components/MorePages';
import { spacing } from '@/components/theme/tokens';

type PagedListFootProps = {
  list: Pick<PagedList<{ id: string }>, 'pages' | 'hasRefreshFailed'>;
  /** What the list holds: "transactions". */
  things: string;
};

/** Under a list that comes in pages: the way to the next one. */
export function PagedListFoot({ list: { pages, hasRefreshFailed }, things }: PagedListFootProps) {
  if (!pages.hasNextPage || hasRefreshFailed) return null;
  return (
    <View style={styles.foot}>
      <MorePages
        busyTitle="Loading…"
        failure={`Couldn't load more ${things}.`}
        list={pages}
        retrySpoken={`Try again to load more ${things}`}
        title="Show more"
      />
    </View>
  );
}

const styles = StyleSheet.create({ foot: { paddingTop: spacing.base } });
