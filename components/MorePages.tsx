import { Button } from '@/components/Button';
import { RetryLine } from '@/components/RetryLine';

type PagedList = {
  hasNextPage: boolean;
  isFetching: boolean;
  isFetchingNextPage: boolean;
  isFetchNextPageError: boolean;
  fetchNextPage: (options: { cancelRefetch: boolean }) => Promise<unknown>;
};

const readMore = (list: PagedList) => void list.fetchNextPage({ cancelRefetch: false });

/** For the end of what is loaded. A page that failed waits until somebody asks for it. */
export function readOn(list: PagedList): void {
  if (list.hasNextPage && !list.isFetching && !list.isFetchNextPageError) readMore(list);
}

type MorePagesProps = {
  list: PagedList;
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
  if (list.isFetchNextPageError && !list.isFetching) {
    return (
      <RetryLine
        appearance="original-blue"
        card="pale"
        onRetry={() => readMore(list)}
        spoken={retrySpoken}
        text={failure}
        way="link"
      />
    );
  }
  if (!list.hasNextPage) return null;
  return (
    <Button
      accessibilityLabel={spoken}
      appearance="original-blue"
      busyTitle={busyTitle}
      disabled={list.isFetching}
      loading={list.isFetchingNextPage}
      onPress={() => readMore(list)}
      title={title}
      variant="outline"
    />
  );
}
