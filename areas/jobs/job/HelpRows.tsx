import { useRouter } from 'expo-router';
import { View } from 'react-native';

import { canCancel } from '@/areas/jobs/job/job-rules';
import type { JobPage } from '@/areas/jobs/job/useJobPage';
import { jobHelpRoute } from '@/areas/jobs/job-routes';
import { SafetyRows } from '@/areas/support/SafetyRows';
import { CircleHelp, CircleX } from '@/components/icons';
import { ListRow } from '@/components/ListRow';

type HelpRowsProps = { page: JobPage; isBusy: boolean; onCancel: () => void };

export function HelpRows({ page: { job, reference }, isBusy, onCancel }: HelpRowsProps) {
  const router = useRouter();
  const isCancellable = canCancel(job.status);
  return (
    <View>
      <ListRow
        appearance="original-blue"
        icon={CircleHelp}
        onPress={() => router.push(jobHelpRoute(job.id, `Help with job ${reference}`))}
        title="Get help with this job"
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
