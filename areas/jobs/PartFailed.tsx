import { ErrorState } from '@/components/ErrorState';

type PartFailedProps = {
  title: string;
  /** What a screen reader says after "Retry loading". */
  what: string;
  read: { refetch: () => unknown };
  message?: string;
};

/** In place of one part of a page that couldn't be read. */
export const PartFailed = ({ title, what, read, message }: PartFailedProps) => (
  <ErrorState
    actionAccessibilityLabel={`Retry loading ${what}`}
    appearance="original-blue"
    compact
    message={message}
    onRetry={() => void read.refetch()}
    title={title}
  />
);
