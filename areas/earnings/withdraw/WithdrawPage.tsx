import { StyleSheet, Text } from 'react-native';

import { PayoutPage, type PayoutPageProps } from '@/areas/earnings/PayoutPage';
import { obColors, obType } from '@/components/theme/original-blue';
import { Routes } from '@/constants/routes';

export const WITHDRAW = { fallback: Routes.PROVIDER_TABS.EARNINGS, title: 'Withdraw' };

/** What both ways to withdraw have around and below their fields. */
export const WithdrawPage = ({
  children,
  ...places
}: Pick<PayoutPageProps, 'children' | 'action' | 'side'>) => (
  <PayoutPage {...WITHDRAW} {...places}>
    {children}
    <Text style={styles.footnote}>We check every withdrawal before sending it.</Text>
  </PayoutPage>
);

const styles = StyleSheet.create({ footnote: { ...obType.small, color: obColors.inkBody } });
