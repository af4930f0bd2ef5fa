import { useRouter } from 'expo-router';
import { View } from 'react-native';

import { ChangeOrderStatusList } from '@/areas/jobs/ChangeOrderStatusList';
import { hasWorkRecord, isAtTheAddress } from '@/areas/jobs/job/job-rules';
import type { JobPage } from '@/areas/jobs/job/useJobPage';
import { PartFailed } from '@/areas/jobs/PartFailed';
import { isChargePaid } from '@/areas/jobs/provider-job-copy';
import { ProofSummaryCard } from '@/areas/jobs/ProofSummaryCard';
import { Plus } from '@/components/icons';
import { ListRow } from '@/components/ListRow';
import { SectionTitle } from '@/components/SectionTitle';
import { buildRoute, Routes } from '@/constants/routes';
import { isJobOver } from '@/services/bookings/booking-status';

export const WorkRecordSection = ({ page: { job, workRecord } }: { page: JobPage }) =>
  hasWorkRecord(job.status) ? <WorkRecord workRecord={workRecord} /> : null;

export function WorkRecord({ workRecord }: Pick<JobPage, 'workRecord'>) {
  if (workRecord.data) return <ProofSummaryCard audience="provider" summary={workRecord.data} />;
  if (!workRecord.isError) return null;
  return <PartFailed read={workRecord} title="Work record didn't load" what="the work record" />;
}

export function ChargesSection({ page: { job, charges } }: { page: JobPage }) {
  const router = useRouter();
  const open = (route: string) => router.push(buildRoute(route, { id: job.id }));
  const canAdd = isAtTheAddress(job.status);
  const orders = charges.data;
  const isLoading = charges.isFetching && !orders;
  const hasSomething = canAdd || isLoading || charges.isLoadingError || Boolean(orders?.length);
  if (!hasWorkRecord(job.status) || !hasSomething) return null;
  return (
    <View>
      <SectionTitle title="Extra charges" />
      <ChangeOrderStatusList
        isError={charges.isLoadingError}
        isLoading={isLoading}
        jobStatus={job.status}
        onRetry={() => void charges.refetch()}
        onSelect={(order) =>
          open(
            isChargePaid(order) || isJobOver(job.status)
              ? Routes.PROVIDER.JOB_RECEIPT
              : Routes.PROVIDER.JOB_CHANGE_ORDER,
          )
        }
        orders={orders}
      />
      {canAdd ? (
        <ListRow
          appearance="original-blue"
          icon={Plus}
          onPress={() => open(Routes.PROVIDER.JOB_CHANGE_ORDER)}
          separator={false}
          subtitle="Parts or extra work. Ask before you buy."
          title="Add extra charge"
        />
      ) : null}
    </View>
  );
}
