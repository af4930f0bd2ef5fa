import { StyleSheet, Text, View } from 'react-native';

import { TopUpBalanceCard } from '@/areas/payments/top-up/TopUpBalanceCard';
import { TopUpForm } from '@/areas/payments/top-up/TopUpForm';
import { useTopUp } from '@/areas/payments/top-up/useTopUp';
import { supportChatRoute } from '@/areas/support/support-route-params';
import { Headphones } from '@/components/icons';
import { LinkRow } from '@/components/LinkRow';
import { NamedBox } from '@/components/NamedBox';
import { RevealingScrollView } from '@/components/RevealingScrollView';
import { Screen } from '@/components/Screen';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';

/** Where a customer adds money to the wallet. */
export default function WalletTopUpScreen() {
  const topUp = useTopUp();
  const { isPhone } = useResponsive();
  const gutter = { paddingHorizontal: usePhoneGutter() };
  const { isOpen } = topUp;
  const phoneTestID = isOpen ? 'wallet-topup-form' : undefined;
  return (
    <Screen
      backLabel="Go back"
      fallback={Routes.TABS.WALLET}
      shellIdPrefix="wallet-topup"
      title="Top up"
    >
      <RevealingScrollView
        contentContainerStyle={[styles.page, gutter]}
        keyboardShouldPersistTaps="handled"
      >
        <NamedBox
          accessibilityLabel={isOpen ? 'Add money to your wallet' : 'Wallet top-up availability'}
          style={isPhone ? styles.column : styles.columns}
          testID={isPhone ? phoneTestID : 'wallet-topup-wide'}
        >
          <View style={!isPhone && styles.side}>
            <TopUpBalanceCard wallet={topUp.wallet} />
          </View>
          <View style={[styles.column, !isPhone && styles.main]}>
            {isOpen ? (
              <TopUpForm topUp={topUp} />
            ) : (
              <Text style={styles.note} testID="wallet-topup-off">
                Top-ups are not available yet.
              </Text>
            )}
            <SupportRow />
          </View>
        </NamedBox>
      </RevealingScrollView>
    </Screen>
  );
}

function SupportRow() {
  return (
    <LinkRow
      accessibilityLabel="Contact support about a pending wallet top-up"
      icon={Headphones}
      separator={false}
      subtitle="Message support"
      title="Top-up still pending?"
      to={supportChatRoute({
        type: 'payment_issue',
        subject: 'Wallet top-up still pending',
        description: 'I need help checking a previous wallet top-up that still appears pending.',
      })}
    />
  );
}

const styles = StyleSheet.create({
  page: { paddingBottom: spacing.xl, paddingTop: spacing.base },
  column: { gap: spacing.lg },
  columns: {
    alignItems: 'flex-start',
    alignSelf: 'center',
    flexDirection: 'row',
    gap: spacing.lg,
    maxWidth: 960,
    width: '100%',
  },
  side: { width: 260 },
  main: { flex: 1 },
  note: { ...obType.body, color: obColors.inkBody },
});
