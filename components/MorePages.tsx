import { Button } from '@/components/Button';
import { RetryCard } from '@/components/RetryLine';
import { type PageReads, readNextPage } from '@/hooks/paged-list';
import { useOneAtATime } from '@/hooks/useOneAtATime';

type MorePagesProps = {
  list: PageReads;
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
  const { isBusy, run } = useOneAtATime();
  const readMore = () => void run(() => readNextPage(list));
  if (list.isFetchNextPageError && !list.isFetching) {
    return <RetryCard onRetry={readMore} spoken={retrySpoken} text={failure} />;
  }
  if (!list.hasNextPage) return null;
  return (
    <Button
      accessibilityLabel={spoken}
      appearance="original-blue"
      busyTitle={busyTitle}
      loading={isBusy || list.isFetchingNextPage}
      onPress={readMore}
      title={title}
      variant="outline"
    />
  );
}
