import { useRouter } from 'expo-router';
import { View } from 'react-native';

import { isPayoutMethod, payoutDestination } from '@/areas/earnings/payout-methods';
import { commissionText } from '@/areas/earnings/tab/earnings-rules';
import type { Earnings } from '@/areas/earnings/tab/useEarnings';
import { Banknote, Clock, History, PieChart, Wallet } from '@/components/icons';
import { ListRow } from '@/components/ListRow';
import { Routes } from '@/constants/routes';
import type { PayoutPreference } from '@/services/payments/payout.types';
import { formatPHP } from '@/utils/money';

const { PROVIDER } = Routes;

type WaysOnProps = { earnings: Pick<Earnings, 'withdrawal' | 'preference' | 'level'> };

/** To withdrawals, the account they go to, and what the service keeps. */
export function WaysOn({ earnings: { withdrawal, preference, level } }: WaysOnProps) {
  const router = useRouter();
  return (
    <View>
      {withdrawal.openAmount > 0 ? (
        <ListRow
          appearance="original-blue"
          icon={Clock}
          onPress={() => router.push(PROVIDER.PAYOUTS)}
          subtitle={formatPHP(withdrawal.openAmount)}
          testID="earnings-open-withdrawal"
          title="Withdrawal in progress"
        />
      ) : null}
      <ListRow
        appearance="original-blue"
        icon={Wallet}
        onPress={() => router.push(PROVIDER.PAYOUT_SETTINGS)}
        subtitle={accountWords(preference.data)}
        title="Payout account"
      />
      <ListRow
        appearance="original-blue"
        icon={History}
        onPress={() => router.push(PROVIDER.PAYOUTS)}
        subtitle="See payout status"
        title="Withdrawal history"
      />
      <ListRow
        appearance="original-blue"
        icon={PieChart}
        onPress={() => router.push(PROVIDER.TIER_PROGRESSION)}
        title="Commission"
        value={commissionText(level)}
      />
      <ListRow
        appearance="original-blue"
        icon={Banknote}
        onPress={() => router.push(PROVIDER.INSIGHTS)}
        separator={false}
        title="By service"
      />
    </View>
  );
}

/** Nothing while the account hasn't been read. */
function accountWords(preference: PayoutPreference | null | undefined): string | undefined {
  if (preference === undefined) return undefined;
  const { preferredMethod, destinationAccount } = preference ?? {};
  return destinationAccount && isPayoutMethod(preferredMethod)
    ? payoutDestination(preferredMethod, destinationAccount)
    : 'Not set';
}
