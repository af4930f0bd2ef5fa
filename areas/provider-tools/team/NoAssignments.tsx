import { StyleSheet, Text, View } from 'react-native';

import type { Team } from '@/areas/provider-tools/team/useTeam';
import { ErrorState } from '@/components/ErrorState';
import { ClipboardList } from '@/components/icons';
import { LoadingBlock } from '@/components/LoadingBlock';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

/** Why no job is listed: none was given to the team, or nobody knows yet. */
export function NoAssignments({ team: { jobs, mayHaveJobs } }: { team: Team }) {
  if (mayHaveJobs && !jobs.data)
    return jobs.isFetching ? (
      <LoadingBlock cards={1} name="Loading assignments" />
    ) : (
      <ErrorState
        appearance="original-blue"
        compact
        onRetry={() => void jobs.refetch()}
        title="Couldn't load assignments"
      />
    );
  return (
    <View style={styles.none}>
      <View aria-hidden>
        <ClipboardList color={obColors.inkMuted} size={20} />
      </View>
      <Text style={styles.words}>No active team assignments</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  none: {
    alignItems: 'center',
    flexDirection: 'row',
    gap: spacing.sm,
    paddingVertical: spacing.base,
  },
  words: { ...obType.body, color: obColors.inkBody, flexShrink: 1 },
});
