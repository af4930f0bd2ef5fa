import { useRouter } from 'expo-router';

import { providerChatRoute } from '@/areas/chat/chat-routes';
import { CustomerNotHomeSheet } from '@/areas/jobs/CustomerNotHomeSheet';
import { CancelJobSheet } from '@/areas/jobs/job/CancelJobSheet';
import { canCancel } from '@/areas/jobs/job/job-rules';
import { RateCustomerSheet } from '@/areas/jobs/job/RateCustomerSheet';
import type { JobPage } from '@/areas/jobs/job/useJobPage';
import type { JobSheetsState } from '@/areas/jobs/job/useJobSheets';
import { jobHelpRoute } from '@/areas/jobs/job-routes';

type JobSheetsProps = { page: JobPage; sheets: JobSheetsState };

export function JobSheets({ page: { job, reference }, sheets }: JobSheetsProps) {
  const router = useRouter();
  const { shown, close } = sheets;
  return (
    <>
      <CancelJobSheet
        loading={sheets.isCancelling}
        onClose={close}
        onConfirm={sheets.cancel}
        visible={shown === 'cancel' && (sheets.isCancelling || canCancel(job.status))}
      />
      <CustomerNotHomeSheet
        onClose={close}
        onGetHelp={() => {
          close();
          router.push(jobHelpRoute(job.id, `Customer not home: job ${reference}`));
        }}
        onMessage={() => {
          close();
          router.push(providerChatRoute(job.id));
        }}
        visible={shown === 'notHome'}
      />
      <RateCustomerSheet
        bookingId={job.id}
        customerName={job.customerName}
        onClose={close}
        visible={shown === 'rate'}
      />
    </>
  );
}
