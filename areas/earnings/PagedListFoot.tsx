import { StyleSheet, View } from 'react-native';

import { MorePages } from '@/components/MorePages';
import { spacing } from '@/components/theme/tokens';
import type { Pages } from '@/hooks/usePages';

type PagedListFootProps = {
  pages: Pages & { hasRefreshFailed: boolean };
  /** What the list holds: "transactions". */
  things: string;
};

/** Under a list that comes in pages: the way to the next one. */
export function PagedListFoot({ pages, things }: PagedListFootProps) {
  if (!pages.hasMore || pages.hasRefreshFailed) return null;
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
