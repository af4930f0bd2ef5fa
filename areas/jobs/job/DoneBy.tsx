import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { JobPage } from '@/areas/jobs/job/useJobPage';
import { PartFailed } from '@/areas/jobs/PartFailed';
import { Users } from '@/components/icons';
import { ListRow } from '@/components/ListRow';
import { spacing } from '@/components/theme/tokens';
import { usePress } from '@/hooks/usePress';
import { jobChanged, PROVIDER_STAFF_KEY } from '@/services/provider/provider-work.cache';
import { giveJobTo } from '@/services/staff/staff.service';
import type { StaffMember } from '@/services/staff/staff.types';
import { markStale } from '@/utils/mark-stale';

const nameOf = ({ userName, roleTitle }: StaffMember, unnamed: string): string =>
  userName || roleTitle || unnamed;

/** Who does a job, in words. */
function performerWords(staffId: string | null | undefined, team: readonly StaffMember[]): string {
  if (!staffId) return 'Me';
  const member = team.find(({ id }) => id === staffId);
  if (!member) return 'A team member';
  const name = nameOf(member, 'A team member');
  return member.status === 'approved' ? name : `${name} (no longer active)`;
}

/** Lets the Service Provider do the job, or somebody of the team. */
export function DoneBy({ page: { job, team } }: { page: JobPage }) {
  const queryClient = useQueryClient();
  const [isOpen, setIsOpen] = useState(false);
  const performer = job.performerStaffId ?? null;
  const members = team.data ?? [];
  // Nobody does a job that they have booked themselves.
  const active = members.filter(
    ({ status, userId }) => status === 'approved' && (!userId || userId !== job.customerId),
  );

  const giving = usePress({
    what: `who does job ${job.id}`,
    send: (staffId: string | null) => giveJobTo(job.id, staffId, performer),
    changed: (_, error) => {
      // Somebody may have left the team.
      if (error) void markStale(queryClient, [PROVIDER_STAFF_KEY]);
      void jobChanged(queryClient, job.id);
    },
    done: (_, staffId) =>
      staffId ? `${performerWords(staffId, members)} does this job now.` : 'You do this job now.',
    onDone: () => setIsOpen(false),
    failed: "Couldn't change who does this job.",
  });

  const choices = [
    { id: null, title: 'Me' },
    ...active.map((member) => ({ id: member.id, title: nameOf(member, 'Team member') })),
  ];
  return (
    <>
      {team.isError && !team.data ? (
        <PartFailed read={team} title="Couldn't load your team" what="your team" />
      ) : null}
      {active.length > 0 || performer ? (
        <ListRow
          appearance="original-blue"
          aria-expanded={isOpen}
          icon={Users}
          onPress={() => setIsOpen(!isOpen)}
          separator={false}
          subtitle={performerWords(performer, members)}
          title="Done by"
        />
      ) : null}
      {isOpen ? (
        <View accessibilityLabel="Who does this job" accessibilityRole="radiogroup">
          {choices.map(({ id, title }, index) => (
            <ListRow
              key={id ?? 'me'}
              appearance="original-blue"
              disabled={giving.isBusy}
              onPress={() => giving.press(id)}
              radio
              selected={id === performer}
              separator={index < choices.length - 1}
              showChevron={false}
              style={styles.choice}
              title={title}
            />
          ))}
        </View>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({ choice: { paddingHorizontal: spacing.md } });
