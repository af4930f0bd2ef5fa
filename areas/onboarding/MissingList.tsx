import type { UseQueryResult } from '@tanstack/react-query';
import { ActivityIndicator, type ActivityIndicatorProps } from 'react-native';

import { RetryLine } from '@/components/RetryLine';
import { obColors } from '@/components/theme/original-blue';
import { useSteadyRead } from '@/hooks/useSteadyRead';

type MissingListProps = {
  read: UseQueryResult;
  /** What is to be picked from, such as "markets". */
  name: string;
  spinnerSize?: ActivityIndicatorProps['size'];
};

/** In place of a list that a step can't do without. */
export function MissingList({ read, name, spinnerSize }: MissingListProps) {
  const { isError, isFetching, refetch } = useSteadyRead(read);
  return isError ? (
    <RetryLine
      isBusy={isFetching}
      label="Retry"
      onRetry={() => void refetch()}
      text={`Couldn't load ${name}.`}
      way="link"
    />
  ) : (
    <ActivityIndicator
      accessibilityLabel={`Loading ${name}`}
      color={obColors.action}
      size={spinnerSize}
    />
  );
}
