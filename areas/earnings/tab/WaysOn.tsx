import { View } from 'react-native';

import { isPayoutMethod, payoutDestination } from '@/areas/earnings/payout-methods';
import type { Earnings } from '@/areas/earnings/tab/useEarnings';
import { Banknote, Clock, History, PieChart, Wallet } from '@/components/icons';
import { LinkRow } from '@/components/LinkRow';
import { Routes } from '@/constants/routes';
import type { PayoutPreference } from '@/services/payments/payout.types';
import { formatCommissionRate, formatPHP } from '@/utils/money';

const { PROVIDER } = Routes;

type WaysOnProps = { earnings: Pick<Earnings, 'withdrawal' | 'preference' | 'level'> };

/** To withdrawals, the account they go to, and what the service keeps. */
export function WaysOn({ earnings: { withdrawal, preference, level } }: WaysOnProps) {
  return (
    <View>
      {withdrawal.openAmount > 0 ? (
        <LinkRow
          icon={Clock}
          subtitle={formatPHP(withdrawal.openAmount)}
          testID="earnings-open-withdrawal"
          title="Withdrawal in progress"
          to={PROVIDER.PAYOUTS}
        />
      ) : null}
      <LinkRow
        icon={Wallet}
        subtitle={accountWords(preference.data)}
        title="Payout account"
        to={PROVIDER.PAYOUT_SETTINGS}
      />
      <LinkRow
        icon={History}
        subtitle="See payout status"
        title="Withdrawal history"
        to={PROVIDER.PAYOUTS}
      />
      <LinkRow
        icon={PieChart}
        title="Commission"
        // In percent here, where other records have fractions.
        value={
          level?.currentCommission == null
            ? undefined
            : formatCommissionRate(level.currentCommission / 100)
        }
        to={PROVIDER.TIER_PROGRESSION}
      />
      <LinkRow icon={Banknote} separator={false} title="By service" to={PROVIDER.INSIGHTS} />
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
