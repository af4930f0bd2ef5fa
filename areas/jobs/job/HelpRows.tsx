import { View } from 'react-native';

import { canCancel } from '@/areas/jobs/job/job-rules';
import type { JobPage } from '@/areas/jobs/job/useJobPage';
import { jobHelpRoute } from '@/areas/jobs/job-routes';
import { SafetyRows } from '@/areas/support/SafetyRows';
import { CircleHelp, CircleX } from '@/components/icons';
import { LinkRow } from '@/components/LinkRow';
import { ListRow } from '@/components/ListRow';

type HelpRowsProps = { page: JobPage; isBusy: boolean; onCancel: () => void };

export function HelpRows({ page: { job, reference }, isBusy, onCancel }: HelpRowsProps) {
  const isCancellable = canCancel(job.status);
  return (
    <View>
      <LinkRow
        icon={CircleHelp}
        title="Get help with this job"
        to={jobHelpRoute(job.id, `Help with job ${reference}`)}
      />
      <SafetyRows appearance="original-blue" bookingId={job.id} separatorAfter={isCancellable} />
      {isCancellable ? (
        <ListRow
          appearance="original-blue"
          destructive
          disabled={isBusy}
          icon={CircleX}
          onPress={onCancel}
          separator={false}
          showChevron={false}
          title="Cancel job"
        />
      ) : null}
    </View>
  );
}
