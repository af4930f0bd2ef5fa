import { useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { BottomActionBar } from '@/components/BottomActionBar';
import { EmptyState } from '@/components/EmptyState';
import { Screen } from '@/components/Screen';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { useBackButton } from '@/hooks/useBackButton';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';
import { useSafeBack } from '@/hooks/useSafeBack';
import { useShellTabLeaveGuard } from '@/hooks/useShellTabNavigation';

type StepPageProps = {
  title: string;
  backLabel: string;
  /** Names the scrolling part for screen readers. */
  label: string;
  /** How a window that is wider than a phone lays the page out. */
  wide: { testID: string; maxWidth: number; side?: { from: number; width: number } };
  /** Stands under the rest, or beside it where the window has the room. */
  side?: ReactNode;
  actions: ReactNode;
  /** Money is moving: the ways out wait for the answer. */
  isHeld?: boolean;
  children: ReactNode;
};

const stay = () => undefined;

/** One step of the fixed-price booking: its content, and the way on always in reach. */
export function StepPage({
  title,
  backLabel,
  label,
  wide,
  side,
  actions,
  isHeld = false,
  children,
}: StepPageProps) {
  const goBack = useSafeBack(Routes.TABS.HOME);
  useBackButton(isHeld ? stay : null);
  useShellTabLeaveGuard(isHeld, stay, 'held');
  const { width, isPhone } = useResponsive();
  const gutter = { paddingHorizontal: usePhoneGutter() };
  const isBeside = wide.side !== undefined && width >= wide.side.from;
  const column = isPhone ? null : [styles.wide, { maxWidth: wide.maxWidth }];
  return (
    <Screen backLabel={backLabel} onBack={isHeld ? stay : goBack} title={title}>
      <ScrollView
        accessibilityLabel={label}
        contentContainerStyle={[styles.content, gutter]}
        keyboardShouldPersistTaps="handled"
      >
        <View
          style={[column, isBeside ? styles.columns : styles.parts]}
          testID={isPhone ? undefined : wide.testID}
        >
          <View style={[styles.parts, isBeside && styles.main]}>{children}</View>
          {side ? <View style={isBeside && { width: wide.side?.width }}>{side}</View> : null}
        </View>
      </ScrollView>
      <BottomActionBar direction="column">
        <View style={[styles.actions, column]}>{actions}</View>
      </BottomActionBar>
    </Screen>
  );
}

type NothingToBookProps = { title: string; backLabel: string; heading: string; text: string };

/** A step that was opened without what it builds on. */
export function NothingToBook({ title, backLabel, heading, text }: NothingToBookProps) {
  const router = useRouter();
  const goBack = useSafeBack(Routes.TABS.HOME);
  return (
    <Screen backLabel={backLabel} onBack={goBack} title={title}>
      <EmptyState
        actionLabel="Browse services"
        appearance="original-blue"
        description={text}
        onAction={() => router.replace(Routes.TABS.HOME)}
        title={heading}
      />
    </Screen>
  );
}

const styles = StyleSheet.create({
  content: { paddingBottom: spacing.xl, paddingTop: spacing.base },
  wide: { alignSelf: 'center', width: '100%' },
  columns: { alignItems: 'flex-start', flexDirection: 'row', gap: spacing.lg },
  parts: { gap: spacing.lg },
  main: { flex: 1 },
  actions: { gap: spacing.sm },
});
