import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { usePageFrame } from '@/areas/earnings/usePageFrame';
import { BottomActionBar } from '@/components/BottomActionBar';
import { ErrorState } from '@/components/ErrorState';
import { LoadingBlock } from '@/components/LoadingBlock';
import { RevealingScrollView } from '@/components/RevealingScrollView';
import { Screen } from '@/components/Screen';
import { spacing } from '@/components/theme/tokens';
import { useResponsive } from '@/hooks/useResponsive';

export type PayoutPageProps = {
  title: string;
  /** Where back leads when there is no previous screen. */
  fallback: string;
  children: ReactNode;
  /** The main button, always in reach. */
  action?: ReactNode;
  /** Stands with the button beside the form, where there is room for two columns. */
  side?: ReactNode;
};

/** What stands around every form about payouts. */
export function PayoutPage({ title, fallback, children, action, side }: PayoutPageProps) {
  const { isDesktop } = useResponsive();
  const frame = usePageFrame(side ? 'workspace' : 'form');
  return (
    <Screen fallback={fallback} title={title}>
      <RevealingScrollView
        contentContainerStyle={[styles.page, frame]}
        keyboardShouldPersistTaps="handled"
        style={styles.filling}
      >
        <View style={side ? styles.columns : undefined}>
          <View style={[styles.form, side ? styles.besideForm : null]}>
            {children}
            {action && isDesktop && !side ? <View style={styles.wideAction}>{action}</View> : null}
          </View>
          {side ? (
            <View style={styles.side} testID="withdraw-side-panel">
              {side}
              {action}
            </View>
          ) : null}
        </View>
      </RevealingScrollView>
      {action && !isDesktop ? (
        <BottomActionBar direction="column" style={frame}>
          {action}
        </BottomActionBar>
      ) : null}
    </Screen>
  );
}

type LoadingPageProps = Pick<PayoutPageProps, 'title' | 'fallback'> & {
  cards?: number;
  spoken?: string;
};

/** The header stays the same while a screen finds out what to show. */
export const LoadingPage = ({ cards = 2, spoken = 'Loading', ...page }: LoadingPageProps) => (
  <PayoutPage {...page}>
    <LoadingBlock cards={cards} name={spoken} />
  </PayoutPage>
);

type AccountFailedPageProps = Pick<PayoutPageProps, 'title' | 'fallback'> & { onRetry: () => void };

export const ACCOUNT_FAILED = "Couldn't load your payout account";
export const TRY_ACCOUNT_AGAIN = 'Retry loading your payout account';

/** In place of what needs the payout account, which couldn't be read. */
export const AccountFailedPage = ({ onRetry, ...page }: AccountFailedPageProps) => (
  <PayoutPage {...page}>
    <ErrorState
      actionAccessibilityLabel={TRY_ACCOUNT_AGAIN}
      appearance="original-blue"
      onRetry={onRetry}
      title={ACCOUNT_FAILED}
    />
  </PayoutPage>
);

const styles = StyleSheet.create({
  filling: { flex: 1 },
  page: { paddingBottom: spacing.xl, paddingTop: spacing.base },
  form: { gap: spacing.lg },
  wideAction: { width: 280 },
  columns: {
    alignItems: 'flex-start',
    flexDirection: 'row',
    gap: spacing.xl,
    justifyContent: 'center',
  },
  besideForm: { flex: 1, maxWidth: 640 },
  side: { gap: spacing.base, width: 360 },
});
