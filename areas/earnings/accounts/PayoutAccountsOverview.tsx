import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { AccountBadge } from '@/areas/earnings/AccountBadge';
import {
  ACCOUNT_FAILED,
  AccountFailedPage,
  LoadingPage,
  PayoutPage,
  TRY_ACCOUNT_AGAIN,
} from '@/areas/earnings/PayoutPage';
import { isEnded } from '@/areas/earnings/accounts/change-steps';
import { OpenChangeCard } from '@/areas/earnings/accounts/OpenChangeCard';
import {
  endedAccountStatus,
  labelOf,
  payoutSafetyWords as words,
} from '@/areas/earnings/payout-safety-words';
import { payoutSupportChat } from '@/areas/earnings/payout-support-chat';
import { PayoutNotice } from '@/areas/earnings/PayoutNotice';
import { SavedAccountRow } from '@/areas/earnings/SavedAccountRow';
import { usePayoutDestinations } from '@/areas/earnings/usePayoutSafety';
import { Button } from '@/components/Button';
import { RetryCard } from '@/components/RetryLine';
import { obColors, obType } from '@/components/theme/original-blue';
import { borderWidth, layout, spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { useRefetchOnFocusWhenStale } from '@/hooks/useRefetchOnFocusWhenStale';
import type {
  PayoutDestination,
  PayoutDestinationsState,
} from '@/services/payments/payout-destinations.types';
import { eachOnce } from '@/utils/records';

const PAGE = { fallback: Routes.PROVIDER_TABS.EARNINGS, title: words.overviewTitle };

/** Where payouts go, the change that is under way, and where they went before. */
export function PayoutAccountsOverview() {
  const router = useRouter();
  const read = usePayoutDestinations();
  useRefetchOnFocusWhenStale(read);
  const { data: accounts } = read;
  if (read.isPending) return <LoadingPage {...PAGE} spoken="Loading payout account" />;
  if (!accounts) return <AccountFailedPage {...PAGE} onRetry={() => void read.refetch()} />;
  const { active, payoutsLocked, contactChangePauseUntil } = accounts;
  // One that was turned down isn't under way any more.
  const [openChange, history] =
    accounts.openChange && isEnded(accounts.openChange.status)
      ? [null, eachOnce([accounts.openChange, ...accounts.history])]
      : [accounts.openChange, accounts.history];
  return (
    <PayoutPage
      {...PAGE}
      action={
        <Button
          appearance="original-blue"
          disabled={payoutsLocked || contactChangePauseUntil !== null}
          onPress={() => router.push(Routes.PROVIDER.PAYOUT_ACCOUNT_ADD)}
          size="lg"
          title={active || openChange ? words.changeButton : words.addButton}
        />
      }
    >
      {read.isRefetchError ? (
        <RetryCard
          isBusy={read.isFetching}
          onRetry={() => void read.refetch()}
          spoken={TRY_ACCOUNT_AGAIN}
          text={ACCOUNT_FAILED}
        />
      ) : null}
      <WhatHoldsChanges accounts={accounts} />
      {active ? (
        <SavedAccountRow
          account={active}
          label={words.payoutsGoTo}
          testID="payout-active-account"
        />
      ) : (
        <Text style={styles.none}>{words.noAccount}</Text>
      )}
      {openChange && !payoutsLocked ? <OpenChangeCard active={active} change={openChange} /> : null}
      {history.length > 0 ? (
        <View>
          <Text accessibilityRole="header" style={styles.heading}>
            {words.earlierAccounts}
          </Text>
          {history.map((account) => (
            <EarlierAccount key={account.id} account={account} />
          ))}
        </View>
      ) : null}
    </PayoutPage>
  );
}

function WhatHoldsChanges({ accounts }: { accounts: PayoutDestinationsState }) {
  const router = useRouter();
  if (accounts.payoutsLocked) {
    return (
      <PayoutNotice body={words.lockedWithdraw} testID="payout-locked" tone="danger">
        <Button
          appearance="original-blue"
          fullWidth={false}
          onPress={() => router.push(payoutSupportChat('Payouts locked'))}
          size="sm"
          title={words.messageSupport}
          variant="outline"
        />
      </PayoutNotice>
    );
  }
  if (!accounts.contactChangePauseUntil) return null;
  return <PayoutNotice body={words.pausedChanges} testID="payout-paused" tone="warning" />;
}

function EarlierAccount({ account }: { account: PayoutDestination }) {
  const label = labelOf(account);
  const status = endedAccountStatus(account.status);
  return (
    <View accessible accessibilityLabel={`${label}, ${status}`} style={styles.row}>
      <AccountBadge account={account} size={28} />
      <View style={styles.rowWords}>
        <Text style={styles.label}>{label}</Text>
        <Text style={styles.status}>{status}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  none: { ...obType.body, color: obColors.inkBody },
  heading: { ...obType.title, color: obColors.ink, marginBottom: spacing.xs },
  row: {
    alignItems: 'center',
    borderBottomColor: obColors.line,
    borderBottomWidth: borderWidth.thin,
    flexDirection: 'row',
    gap: spacing.md,
    minHeight: layout.rowMinHeight,
    paddingVertical: spacing.sm,
  },
  // Side by side, or one below the other where the words need the room.
  rowWords: {
    columnGap: spacing.md,
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
  },
  label: { ...obType.body, color: obColors.ink },
  status: { ...obType.meta, color: obColors.inkBody },
});
