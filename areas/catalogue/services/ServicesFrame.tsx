import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import type { ServicesLayout } from '@/areas/catalogue/services/services-layout';
import { CustomerHeader } from '@/areas/frames/CustomerHeader';
import { obColors, obRadius } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { useSafeBack } from '@/hooks/useSafeBack';

/** The header band and, in a wide window, the panel that the page lies on. */
export function ServicesFrame({
  layout,
  children,
}: {
  layout: ServicesLayout;
  children: ReactNode;
}) {
  const goBack = useSafeBack(Routes.TABS.HOME);
  return (
    <View
      style={[styles.screen, layout.hasPanel && styles.screenAroundPanel]}
      testID="services-screen"
    >
      <CustomerHeader gutter={layout.gutter} idPrefix="services" onBack={goBack} title="Services" />
      <View
        style={[styles.content, { width: layout.contentWidth }, layout.hasPanel && styles.panel]}
      >
        {children}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { backgroundColor: obColors.surface, flex: 1 },
  screenAroundPanel: { backgroundColor: obColors.page },
  content: { alignSelf: 'center', backgroundColor: obColors.surface, flex: 1, maxWidth: '100%' },
  panel: { borderRadius: obRadius.cardLarge, marginVertical: spacing.lg, overflow: 'hidden' },
});
