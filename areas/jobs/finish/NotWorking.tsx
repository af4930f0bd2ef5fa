import { useRouter } from 'expo-router';

import { FINISH_JOB_RECOVERY, jobStatusPill } from '@/areas/jobs/provider-job-copy';
import { EmptyState } from '@/components/EmptyState';
import { ClipboardList } from '@/components/icons';
import { ScreenHeader } from '@/components/ScreenHeader';
import { obColors } from '@/components/theme/original-blue';
import type { Booking } from '@/services/bookings/booking.types';

const UNSENT = "What you added here wasn't sent, and is lost when you close this page.";

type NotWorkingProps = {
  job: Booking;
  /** The job's page. */
  route: string;
  /** Something was taken or written before the job was stopped. */
  isUnsent?: boolean;
};

/** Nothing can be finished now, or it is already. */
export function NotWorking({ job, route, isUnsent = false }: NotWorkingProps) {
  const router = useRouter();
  const { workingStageOnly, openJob } = FINISH_JOB_RECOVERY;
  return (
    <>
      <ScreenHeader fallback={route} title="Finish job" />
      <EmptyState
        actionLabel={openJob}
        appearance="original-blue"
        description={isUnsent ? `${workingStageOnly} ${UNSENT}` : workingStageOnly}
        icon={<ClipboardList color={obColors.inkMuted} size={40} />}
        onAction={() => router.replace(route)}
        title={jobStatusPill(job.status).label}
      />
    </>
  );
}
