import { JobActionRows } from '@/areas/jobs/job/JobActionRows';
import { ChargesSection, WorkRecordSection } from '@/areas/jobs/job/WorkSections';
import { DetailsSection, RequestSection } from '@/areas/jobs/job/DetailsSections';
import { EarningsSection } from '@/areas/jobs/job/EarningsSection';
import { HelpRows } from '@/areas/jobs/job/HelpRows';
import { JobSheets } from '@/areas/jobs/job/JobSheets';
import { JobStanding } from '@/areas/jobs/job/JobStanding';
import { useJobPage } from '@/areas/jobs/job/useJobPage';
import { useMainAction } from '@/areas/jobs/job/useMainAction';
import { useJobSheets } from '@/areas/jobs/job/useJobSheets';
import { JobColumns } from '@/areas/jobs/JobColumns';
import { Button } from '@/components/Button';
import { useResponsive } from '@/hooks/useResponsive';
import type { Booking } from '@/services/bookings/booking.types';

export function JobContent({ job }: { job: Booking }) {
  const { isPhone } = useResponsive();
  const page = useJobPage(job);
  const sheets = useJobSheets(page);
  const main = useMainAction(page, sheets.isCancelling);

  const status = <JobStanding main={main} page={page} />;
  const details = (
    <DetailsSection destination={page.destination} distanceKm={job.distanceKm} job={job} />
  );
  const rows = <JobActionRows open={sheets.open} page={page} />;
  const work = (
    <>
      <RequestSection page={page} />
      <WorkRecordSection page={page} />
      <ChargesSection page={page} />
      <EarningsSection page={page} />
    </>
  );
  const help = (
    <HelpRows
      isBusy={sheets.isCancelling || main.isSending}
      onCancel={() => sheets.open('cancel')}
      page={page}
    />
  );
  const button = main.title ? (
    <Button
      appearance="original-blue"
      disabled={main.isBusy}
      loading={main.isSending}
      onPress={main.press}
      testID="job-main-action"
      title={main.title}
    />
  ) : null;

  return (
    <>
      <JobColumns
        action={button}
        main={
          <>
            {status}
            {details}
            {isPhone ? rows : null}
            {work}
          </>
        }
        side={
          <>
            {isPhone ? null : rows}
            {help}
          </>
        }
        state={job.status}
      />
      <JobSheets page={page} sheets={sheets} />
    </>
  );
}
