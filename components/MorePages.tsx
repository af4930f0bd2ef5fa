import { Button } from '@/components/Button';
import { RetryCard } from '@/components/RetryLine';
import type { Pages } from '@/hooks/usePages';

type MorePagesProps = {
  list: Pages;
  title: string;
  spoken?: string;
  /** The same after a failure. */
  retrySpoken?: string;
  busyTitle: string;
  failure: string;
};

/** Stands under a list that comes in pages, as long as there are more. */
export function MorePages({
  list,
  title,
  spoken = title,
  retrySpoken = spoken,
  busyTitle,
  failure,
}: MorePagesProps) {
  if (list.hasMoreFailed && !list.isReadingMore)
    return <RetryCard onRetry={list.readMore} spoken={retrySpoken} text={failure} />;
  if (!list.hasMore) return null;
  return (
    <Button
      accessibilityLabel={spoken}
      appearance="original-blue"
      busyTitle={busyTitle}
      loading={list.isReadingMore}
      onPress={list.readMore}
      title={title}
      variant="outline"
    />
  );
}
