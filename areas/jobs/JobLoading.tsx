import { StyleSheet } from 'react-native';

import { LoadingBlock } from '@/components/LoadingBlock';
import { Skeleton } from '@/components/Skeleton';
import { obRadius } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

/** In place of a job's page until it is read. */
export function JobLoading() {
  return (
    <LoadingBlock name="Loading job" isPage style={styles.loading}>
      <Skeleton borderRadius={obRadius.tag} height={24} width="40%" />
      <Skeleton borderRadius={obRadius.tag} height={28} width="80%" />
      <Skeleton height={56} width="100%" />
      <Skeleton height={56} width="100%" />
      <Skeleton height={56} width="100%" />
    </LoadingBlock>
  );
}

const styles = StyleSheet.create({ loading: { gap: spacing.base } });
