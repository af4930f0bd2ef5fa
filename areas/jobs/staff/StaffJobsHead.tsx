import { StyleSheet, Text, View } from 'react-native';

import { jobCounts } from '@/areas/jobs/staff/staff-words';
import { StaffTeams } from '@/areas/jobs/staff/StaffTeams';
import { ErrorState } from '@/components/ErrorState';
import { obBox, obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { useResponsive } from '@/hooks/useResponsive';
import type { StaffAssignedJob } from '@/services/staff/staff.types';

type StaffJobsHeadProps = {
  jobs: readonly StaffAssignedJob[] | undefined;
  hasFailed: boolean;
  onRetry: () => void;
};

/** What stands above the given jobs: the teams, and how much there is to do. */
export const StaffJobsHead = ({ jobs, hasFailed, onRetry }: StaffJobsHeadProps) => (
  <View style={styles.head}>
    <StaffTeams />
    <Overview jobs={jobs ?? []} />
    <View>
      <View style={styles.heading}>
        <Text accessibilityRole="header" style={styles.title}>
          Your assignments
        </Text>
        {jobs && !hasFailed ? <Text style={styles.text}>{`${jobs.length} total`}</Text> : null}
      </View>
      <Text style={styles.text}>Highest-priority work appears first.</Text>
    </View>
    {hasFailed ? (
      <ErrorState
        appearance="original-blue"
        compact
        message="We couldn't load your jobs. Please check your connection and try again."
        onRetry={onRetry}
      />
    ) : null}
  </View>
);

function Overview({ jobs }: { jobs: readonly StaffAssignedJob[] }) {
  const { isPhone } = useResponsive();
  return (
    <View style={[styles.overview, !isPhone && styles.sideBySide]}>
      <View style={!isPhone && styles.filling}>
        <Text style={styles.title}>Jobs given to you</Text>
        <Text style={styles.text}>Open a job to record arrival, tasks, photos and completion.</Text>
      </View>
      <View style={[styles.counts, !isPhone && styles.filling]}>
        {jobCounts(jobs).map(({ label, count }) => (
          <View
            key={label}
            accessibilityLabel={`${label}, ${count}`}
            accessible
            style={styles.count}
          >
            <Text style={styles.number}>{count}</Text>
            <Text style={styles.label}>{label}</Text>
          </View>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  head: { gap: spacing.lg, paddingBottom: spacing.md, paddingTop: spacing.sm },
  heading: {
    alignItems: 'baseline',
    columnGap: spacing.sm,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
  },
  title: { ...obType.title, color: obColors.ink },
  text: { ...obType.meta, color: obColors.inkBody },
  overview: { ...obBox.soft, gap: spacing.md },
  sideBySide: { alignItems: 'center', flexDirection: 'row' },
  filling: { flex: 1 },
  counts: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  count: {
    backgroundColor: obColors.surface,
    borderRadius: obRadius.button,
    flexGrow: 1,
    padding: spacing.sm,
  },
  number: { ...obType.titleLarge, color: obColors.ink },
  label: { ...obType.small, color: obColors.inkBody },
});
