import { StyleSheet, View } from 'react-native';

import { WalletBalanceCard } from '@/areas/payments/wallet/WalletBalanceCard';
import { History } from '@/areas/payments/wallet/History';
import { useWallet } from '@/areas/payments/wallet/useWallet';
import { Screen } from '@/components/Screen';
import { spacing } from '@/components/theme/tokens';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';

/** The money that a customer has in the app, and where it went. */
export default function WalletScreen() {
  const wallet = useWallet();
  const { isPhone } = useResponsive();
  const gutter = usePhoneGutter();
  const balance = <WalletBalanceCard wallet={wallet} />;
  return (
    <Screen shellIdPrefix="wallet" title="Wallet" variant="large">
      {isPhone ? (
        <History head={balance} wallet={wallet} />
      ) : (
        <View style={[styles.columns, { paddingLeft: gutter }]} testID="customer-wallet-wide">
          <View style={styles.side}>{balance}</View>
          <View style={styles.main}>
            <History wallet={wallet} />
          </View>
        </View>
      )}
    </Screen>
  );
}

const styles = StyleSheet.create({
  columns: { alignSelf: 'center', flex: 1, flexDirection: 'row', maxWidth: 1180, width: '100%' },
  side: { maxWidth: 360, paddingTop: spacing.base, width: '34%' },
  main: { flex: 1 },
});
