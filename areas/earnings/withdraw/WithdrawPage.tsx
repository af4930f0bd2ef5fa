import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { usePageFrame } from '@/areas/earnings/withdraw/usePageFrame';
import { BottomActionBar } from '@/components/BottomActionBar';
import { RevealingScrollView } from '@/components/RevealingScrollView';
import { ScreenHeader } from '@/components/ScreenHeader';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { useResponsive } from '@/hooks/useResponsive';

/** The header stays the same while the screen finds out what to show. */
export function WithdrawFrame({ children }: { children: ReactNode }) {
  return (
    <View style={styles.screen}>
      <ScreenHeader fallback={Routes.PROVIDER_TABS.EARNINGS} title="Withdraw" />
      {children}
    </View>
  );
}

type WithdrawPageProps = {
  children: ReactNode;
  /** The button, always in reach. */
  action: ReactNode;
  /** Stands with the button beside the form, where there is room for two columns. */
  side?: ReactNode;
};

export function WithdrawPage({ children, action, side }: WithdrawPageProps) {
  const { isDesktop } = useResponsive();
  const frame = usePageFrame(side ? 'workspace' : 'form');
  return (
    <WithdrawFrame>
      <RevealingScrollView
        contentContainerStyle={[styles.content, frame]}
        keyboardShouldPersistTaps="handled"
        style={styles.filling}
      >
        <View style={side ? styles.columns : undefined}>
          <View style={[styles.form, side ? styles.besideForm : null]}>
            {children}
            <Text style={styles.footnote}>We check every withdrawal before sending it.</Text>
            {isDesktop && !side ? <View style={styles.wideAction}>{action}</View> : null}
          </View>
          {side ? (
            <View style={styles.side} testID="withdraw-side-panel">
              {side}
              {action}
            </View>
          ) : null}
        </View>
      </RevealingScrollView>
      {isDesktop ? null : (
        <BottomActionBar direction="column" style={frame}>
          {action}
        </BottomActionBar>
      )}
    </WithdrawFrame>
  );
}

const styles = StyleSheet.create({
  screen: { backgroundColor: obColors.surface, flex: 1 },
  filling: { flex: 1 },
  content: { paddingBottom: spacing.xl, paddingTop: spacing.base },
  form: { gap: spacing.lg },
  footnote: { ...obType.small, color: obColors.inkBody },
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
