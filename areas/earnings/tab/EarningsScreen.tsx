import { ScrollView, StyleSheet, View } from 'react-native';

import { MessagesButton } from '@/areas/chat/MessagesButton';
import { EARNINGS_WIDTHS, earningsLayout } from '@/areas/earnings/earnings-layout';
import { EarnedBalanceCard } from '@/areas/earnings/tab/EarnedBalanceCard';
import { History } from '@/areas/earnings/tab/History';
import { LastSevenDays } from '@/areas/earnings/tab/LastSevenDays';
import { PendingEarnings } from '@/areas/earnings/tab/PendingEarnings';
import { useEarnings } from '@/areas/earnings/tab/useEarnings';
import { WaysOn } from '@/areas/earnings/tab/WaysOn';
import { WeeklyEarningsStatementCard } from '@/areas/earnings/tab/WeeklyEarningsStatementCard';
import { usePageFrame } from '@/areas/earnings/usePageFrame';
import { ProviderTabHeader } from '@/areas/frames/ProviderTabHeader';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { useResponsive } from '@/hooks/useResponsive';

/** What a Service Provider earned, what can be withdrawn, and where the money went. */
export function EarningsScreen() {
  const { isDesktop, width } = useResponsive();
  const frame = usePageFrame('workspace');
  const earnings = useEarnings();
  const { statement } = earnings;

  const money = (
    <View style={styles.money}>
      <EarnedBalanceCard earnings={earnings} />
      <PendingEarnings earnings={earnings} />
      <WaysOn earnings={earnings} />
    </View>
  );
  const records = (
    <View style={styles.blocks}>
      {statement ? <WeeklyEarningsStatementCard statement={statement} /> : null}
      <LastSevenDays earnings={earnings} />
    </View>
  );

  return (
    <View style={styles.screen}>
      <ProviderTabHeader
        // On wide screens too, where no other tab leads to the messages.
        actionsBeforeBell={<MessagesButton testID="earnings-messages" />}
        idPrefix="earnings"
        title="Earnings"
      />
      {earningsLayout.sideBySide(isDesktop, width) ? (
        <View style={styles.columns} testID="earnings-columns">
          <ScrollView contentContainerStyle={styles.column} style={styles.side}>
            {money}
          </ScrollView>
          <View style={styles.main}>
            <History earnings={earnings} head={records} />
          </View>
        </View>
      ) : (
        <History
          earnings={earnings}
          frame={frame}
          head={
            <View style={styles.blocks}>
              {money}
              {records}
            </View>
          }
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { backgroundColor: obColors.surface, flex: 1 },
  money: { gap: spacing.md },
  blocks: { gap: spacing.lg },
  columns: {
    alignSelf: 'center',
    flex: 1,
    flexDirection: 'row',
    gap: spacing.xl,
    maxWidth: 1180 + 2 * EARNINGS_WIDTHS.desktopPadding,
    paddingHorizontal: EARNINGS_WIDTHS.desktopPadding,
    width: '100%',
  },
  side: { flexGrow: 0, flexShrink: 0, width: 400 },
  column: { paddingVertical: spacing.base },
  main: { flex: 1 },
});
