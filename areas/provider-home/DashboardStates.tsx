import { StyleSheet } from 'react-native';

import { ErrorState } from '@/components/ErrorState';
import { LoadingBlock } from '@/components/LoadingBlock';
import { Skeleton } from '@/components/Skeleton';
import { spacing } from '@/components/theme/tokens';
import { ApiError } from '@/services/http/api-client.service';

/** The page in outline, while the Service Provider's record is read for the first time. */
export function DashboardLoading() {
  return (
    <LoadingBlock name="Loading Home" style={styles.outline}>
      <Skeleton height={56} width="100%" />
      <Skeleton height={72} width="100%" />
      <Skeleton height={20} width="60%" />
      <Skeleton height={72} width="100%" />
    </LoadingBlock>
  );
}

export function DashboardLoadError({ error, onRetry }: { error: unknown; onRetry: () => void }) {
  const wasAnswered = error instanceof ApiError;
  return (
    <ErrorState
      appearance="original-blue"
      message={wasAnswered ? 'Try again in a moment.' : 'Check your connection, then try again.'}
      onRetry={onRetry}
      title="Couldn't load Home"
    />
  );
}

const styles = StyleSheet.create({ outline: { gap: spacing.base } });
