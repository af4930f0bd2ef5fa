import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { AmountRow } from '@/areas/jobs/AmountRow';
import { jobPrice } from '@/areas/jobs/earnings';
import { EarningsBreakdown } from '@/areas/jobs/EarningsBreakdown';
import type { JobPage } from '@/areas/jobs/job/useJobPage';
import { Receipt } from '@/components/icons';
import { ListRow } from '@/components/ListRow';
import { SectionTitle } from '@/components/SectionTitle';
import { obColors, obType } from '@/components/theme/original-blue';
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
      {job.escrowStatus === 'partially_refunded' ? (
        <Text style={styles.line}>A partial refund was recorded.</Text>
      ) : (
        <EarningsBreakdown commission={page.commission} price={price.centavos} />
      )}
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

const styles = StyleSheet.create({ line: { ...obType.body, color: obColors.inkBody } });
