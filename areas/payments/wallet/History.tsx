import { useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { FlatList, RefreshControl, StyleSheet, Text, View } from 'react-native';

import type { WalletView } from '@/areas/payments/wallet/useWallet';
import { WalletEntryRow } from '@/areas/payments/wallet/WalletEntryRow';
import { Button } from '@/components/Button';
import { EmptyState } from '@/components/EmptyState';
import { ErrorState } from '@/components/ErrorState';
import { CreditCard } from '@/components/icons';
import { LoadingBlock } from '@/components/LoadingBlock';
import { LONG_LIST } from '@/components/long-list';
import { PaginationLoader } from '@/components/PaginationLoader';
import { RetryCard } from '@/components/RetryLine';
import { Skeleton } from '@/components/Skeleton';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { ViewTabs } from '@/components/ViewTabs';
import { Routes } from '@/constants/routes';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';

type WalletProps = { wallet: WalletView };

/** The entries of the wallet under their months; `head` scrolls away above them. */
export function History({ wallet, head }: WalletProps & { head?: ReactNode }) {
  const gutter = usePhoneGutter();
  const { history } = wallet;
  return (
    <FlatList
      {...LONG_LIST}
      contentContainerStyle={[styles.page, { paddingHorizontal: gutter }]}
      data={history.items}
      initialNumToRender={12}
      keyExtractor={({ key }) => key}
      ListEmptyComponent={<NoEntries wallet={wallet} />}
      ListFooterComponent={<Foot wallet={wallet} />}
      ListHeaderComponent={
        <View style={styles.head}>
          {head}
          <Text accessibilityRole="header" style={styles.title}>
            Recent transactions
          </Text>
          <ViewTabs
            accessibilityLabel="Transaction filter"
            appearance="original-blue"
            onSelect={wallet.setFilter}
            options={wallet.filters}
            selected={wallet.filter.value}
            testID="wallet-filter"
          />
          {history.hasRefreshFailed ? (
            <RetryCard
              isBusy={history.isReadingAgain}
              onRetry={history.readAgain}
              spoken="Try again to refresh transactions"
              text="Couldn't refresh transactions."
            />
          ) : null}
        </View>
      }
      onEndReached={history.readOn}
      onEndReachedThreshold={0.3}
      refreshControl={
        <RefreshControl
          colors={[obColors.action]}
          onRefresh={wallet.refresh}
          refreshing={wallet.isReadingAgain}
        />
      }
      renderItem={({ item }) =>
        item.type === 'month' ? (
          <Text accessibilityRole="header" style={styles.month}>
            {item.label}
          </Text>
        ) : (
          <WalletEntryRow entry={item.entry} isLast={item.lastInMonth} />
        )
      }
      testID="wallet-history"
    />
  );
}

/** In place of the entries while there are none. */
function NoEntries({ wallet: { history, filter } }: WalletProps) {
  const router = useRouter();
  if (history.isLoading) {
    return (
      <LoadingBlock name="Loading transactions" style={styles.loading}>
        <Skeleton height={obType.body.lineHeight} width="76%" />
        <Skeleton height={obType.body.lineHeight} width="56%" />
        <Skeleton height={obType.body.lineHeight} width="68%" />
      </LoadingBlock>
    );
  }
  if (history.hasFirstReadFailed) {
    return (
      <ErrorState
        actionAccessibilityLabel="Retry loading your transactions"
        appearance="original-blue"
        compact
        onRetry={history.readAgain}
        title="Couldn't load your transactions"
      />
    );
  }
  const isAll = filter.value === 'all';
  return (
    <EmptyState
      actionLabel={isAll ? 'Book a service' : undefined}
      appearance="original-blue"
      icon={<CreditCard color={obColors.inkMuted} size={40} />}
      onAction={() => router.push(Routes.TABS.HOME)}
      title={isAll ? 'No transactions yet' : `No ${filter.label.toLowerCase()} yet`}
    />
  );
}

/** Whether older entries will come. */
function Foot({ wallet: { history } }: WalletProps) {
  if (history.isReadingMore) return <PaginationLoader hasMore loading />;
  if (history.hasMoreFailed) {
    return (
      <View style={styles.foot}>
        <RetryCard
          onRetry={history.readMore}
          spoken="Try again to load more transactions"
          text="Couldn't load more transactions."
        />
      </View>
    );
  }
  if (!history.hasMore || history.hasRefreshFailed) return null;
  return (
    <View style={styles.foot}>
      <Button
        accessibilityLabel="Load more wallet transactions"
        appearance="original-blue"
        disabled={history.isReadingAgain}
        onPress={history.readMore}
        title="Load more"
        variant="outline"
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, paddingBottom: spacing.lg, paddingTop: spacing.base },
  head: { gap: spacing.md },
  title: { ...obType.title, color: obColors.ink, marginTop: spacing.sm },
  month: {
    ...obType.label,
    color: obColors.inkBody,
    paddingBottom: spacing.xs,
    paddingTop: spacing.lg,
  },
  loading: { gap: spacing.md, paddingTop: spacing.lg },
  foot: { paddingTop: spacing.base },
});
