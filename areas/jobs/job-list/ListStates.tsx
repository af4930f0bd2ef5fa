import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import type { JobList } from '@/areas/jobs/job-list/useJobList';
import { EmptyState } from '@/components/EmptyState';
import { ClipboardList } from '@/components/icons';
import { LoadingBlock } from '@/components/LoadingBlock';
import { Skeleton } from '@/components/Skeleton';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';

/** In place of the rows until the first ones are read. */
export function JobsLoading() {
  return (
    <LoadingBlock name="Loading jobs" isPage style={styles.loading}>
      {[0, 1, 2, 3].map((row) => (
        <View key={row} style={styles.row}>
          <Skeleton height={20} width="60%" />
          <Skeleton height={14} width="80%" />
          <Skeleton height={14} width="40%" />
        </View>
      ))}
    </LoadingBlock>
  );
}

const EMPTY_TITLES = {
  active: 'No active jobs',
  completed: 'No completed jobs yet',
  cancelled: 'No cancelled jobs',
} as const;

export function NoJobs({ list }: { list: JobList }) {
  const router = useRouter();
  const icon = <ClipboardList color={obColors.inkMuted} size={40} />;
  if (list.hasPeriod) {
    return (
      <EmptyState
        actionLabel="Clear filters"
        appearance="original-blue"
        icon={icon}
        onAction={() => list.setFilters({})}
        title="No jobs in this period"
      />
    );
  }
  return (
    <EmptyState
      actionLabel={list.view === 'active' ? 'See requests' : undefined}
      appearance="original-blue"
      icon={icon}
      onAction={() => router.push(Routes.PROVIDER_TABS.REQUESTS)}
      title={EMPTY_TITLES[list.view]}
    />
  );
}

const styles = StyleSheet.create({
  loading: { gap: spacing.xl, paddingVertical: spacing.lg },
  row: { gap: spacing.sm },
});
