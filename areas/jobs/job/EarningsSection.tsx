import { View } from 'react-native';

import { AmountRow } from '@/components/AmountRow';
import { jobPrice } from '@/areas/jobs/earnings';
import { EarningsBreakdown } from '@/areas/jobs/EarningsBreakdown';
import type { JobPage } from '@/areas/jobs/job/useJobPage';
import { Receipt } from '@/components/icons';
import { LinkRow } from '@/components/LinkRow';
import { SectionTitle } from '@/components/SectionTitle';
import { buildRoute, Routes } from '@/constants/routes';
import { formatPHP } from '@/utils/money';

export function EarningsSection({ page }: { page: JobPage }) {
  const { job, quotes } = page;
  const price = jobPrice(job, quotes);
  if (!price) return null;
  return (
    <View>
      <SectionTitle title="Earnings" />
      <AmountRow label={price.label} value={formatPHP(price.centavos)} />
      <EarningsBreakdown commission={page.commission} job={job} price={price.centavos} />
      <LinkRow
        icon={Receipt}
        separator={false}
        subtitle="Itemized job total, add-ons, and earnings"
        title="View receipt"
        to={buildRoute(Routes.PROVIDER.JOB_RECEIPT, { id: job.id })}
      />
    </View>
  );
}
