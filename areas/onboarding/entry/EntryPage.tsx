import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { APPLICATION_FORM_MAX_WIDTH } from '@/areas/onboarding/application-steps';
import { BottomActionBar } from '@/components/BottomActionBar';
import { RevealingScrollView } from '@/components/RevealingScrollView';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { StatusBar } from '@/platform/status-bar';

type EntryPageProps = {
  title?: string;
  /** What stands at the bottom, always in reach. */
  actions: ReactNode;
  children: ReactNode;
  testID?: string;
};

/** The page of everything that comes before the first step. */
export function EntryPage({ title, actions, children, testID }: EntryPageProps) {
  const { top } = useSafeAreaInsets();
  const gutter = usePhoneGutter();
  return (
    <View style={styles.page} testID={testID}>
      <StatusBar style="dark" />
      <RevealingScrollView
        keyboardShouldPersistTaps="handled"
        style={styles.scroll}
        contentContainerStyle={{
          paddingTop: top + spacing.lg,
          paddingBottom: spacing.lg,
          paddingHorizontal: gutter,
        }}
        testID="application-start"
      >
        <View style={[styles.column, styles.content]} testID="application-start-column">
          {title ? (
            <Text accessibilityRole="header" style={styles.title}>
              {title}
            </Text>
          ) : null}
          {children}
        </View>
      </RevealingScrollView>
      <BottomActionBar direction="column">
        <View style={[styles.column, styles.actions]}>{actions}</View>
      </BottomActionBar>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: obColors.surface },
  scroll: { flex: 1 },
  column: { width: '100%', maxWidth: APPLICATION_FORM_MAX_WIDTH, alignSelf: 'center' },
  content: { gap: spacing.base },
  title: { ...obType.titleLarge, color: obColors.ink },
  actions: { gap: spacing.sm },
});
