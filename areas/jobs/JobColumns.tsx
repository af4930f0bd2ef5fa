import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { BottomActionBar } from '@/components/BottomActionBar';
import { NamedBox } from '@/components/NamedBox';
import { RevealingScrollView } from '@/components/RevealingScrollView';
import { spacing } from '@/components/theme/tokens';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';

type JobColumnsProps = {
  label?: string;
  main: ReactNode;
  side: ReactNode;
  /** What to press next: on a phone it stays in a bar at the bottom. */
  action: ReactNode;
  /** The status of the job: whoever comes back to another one begins at the top. */
  state?: string;
};

export function JobColumns({ label, main, side, action, state }: JobColumnsProps) {
  const { isPhone } = useResponsive();
  const gutter = { paddingHorizontal: usePhoneGutter() };
  return (
    <>
      <RevealingScrollView
        contentContainerStyle={[styles.page, gutter]}
        keyboardShouldPersistTaps="handled"
        state={state}
        style={styles.filling}
      >
        <NamedBox accessibilityLabel={label} style={isPhone ? styles.column : styles.columns}>
          <View style={[styles.column, !isPhone && styles.filling]}>{main}</View>
          <View style={[styles.column, !isPhone && styles.side]}>
            {isPhone ? null : action}
            {side}
          </View>
        </NamedBox>
      </RevealingScrollView>
      {isPhone && action ? <BottomActionBar direction="column">{action}</BottomActionBar> : null}
    </>
  );
}

const styles = StyleSheet.create({
  filling: { flex: 1 },
  page: { alignSelf: 'center', maxWidth: 1120, paddingVertical: spacing.base, width: '100%' },
  column: { gap: spacing.lg },
  columns: { flexDirection: 'row', gap: spacing.xl },
  side: { maxWidth: 360, minWidth: 260, width: '36%' },
});
