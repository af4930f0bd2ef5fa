import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { BottomActionBar } from '@/components/BottomActionBar';
import { NamedBox } from '@/components/NamedBox';
import { layout, spacing } from '@/components/theme/tokens';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';

type PageWithActionsProps = {
  /** Names the form for screen readers. */
  label: string;
  scrollLabel?: string;
  actions: ReactNode;
  wideTestID?: string;
  children: ReactNode;
};

/** What a customer decides or writes about a job. On a phone the buttons stay in reach below it. */
export function PageWithActions({
  label,
  scrollLabel,
  actions,
  wideTestID,
  children,
}: PageWithActionsProps) {
  const { isPhone } = useResponsive();
  const gutter = { paddingHorizontal: usePhoneGutter() };
  return (
    <>
      <ScrollView
        accessibilityLabel={scrollLabel}
        contentContainerStyle={[styles.page, gutter]}
        keyboardShouldPersistTaps="handled"
        style={styles.filling}
      >
        <NamedBox
          accessibilityLabel={label}
          style={[styles.form, !isPhone && styles.wide]}
          testID={isPhone ? undefined : wideTestID}
        >
          {children}
          {isPhone ? null : <View style={styles.row}>{actions}</View>}
        </NamedBox>
      </ScrollView>
      {isPhone ? <BottomActionBar direction="column">{actions}</BottomActionBar> : null}
    </>
  );
}

const styles = StyleSheet.create({
  filling: { flex: 1 },
  page: { paddingBottom: spacing.xl, paddingTop: spacing.base },
  form: { gap: spacing.lg },
  wide: { alignSelf: 'center', maxWidth: layout.formMaxWidth, width: '100%' },
  row: { flexDirection: 'row', gap: spacing.base },
});
