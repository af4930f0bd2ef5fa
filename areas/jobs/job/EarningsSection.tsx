import { useRouter } from 'expo-router';
import { View } from 'react-native';

import { AmountRow } from '@/components/AmountRow';
import { jobPrice } from '@/areas/jobs/earnings';
import { EarningsBreakdown } from '@/areas/jobs/EarningsBreakdown';
import type { JobPage } from '@/areas/jobs/job/useJobPage';
import { Receipt } from '@/components/icons';
import { ListRow } from '@/components/ListRow';
import { SectionTitle } from '@/components/SectionTitle';
import { buildRoute, Routes } from '@/constants/routes';
import { formatPHP } from '@/utils/money';

export function EarningsSection({ page }: { page: JobPage }) {
  const router = useRouter();
  const { job, quotes } = page;
  const price = jobPrice(job, quotes);
  if (!price) return null;
  return (
    <View>
      <SectionTitle title="Earnings" />
      <AmountRow label={price.label} value={formatPHP(price.centavos)} />
      <EarningsBreakdown commission={page.commission} job={job} price={price.centavos} />
      <ListRow
        appearance="original-blue"
        icon={Receipt}
        onPress={() => router.push(buildRoute(Routes.PROVIDER.JOB_RECEIPT, { id: job.id }))}
        separator={false}
        subtitle="Itemized job total, add-ons, and earnings"
        title="View receipt"
      />
    </View>
  );
}
