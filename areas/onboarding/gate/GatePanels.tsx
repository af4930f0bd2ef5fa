import type { ReactNode } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Button } from '@/components/Button';
import { LiveBox } from '@/components/LiveBox';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { StatusBar } from '@/platform/status-bar';

const PANEL_MAX_WIDTH = 560;

/** What stands in a step's place until the saved draft is there. */
function GatePanel({ children }: { children: ReactNode }) {
  const { top, bottom } = useSafeAreaInsets();
  const gutter = usePhoneGutter();
  return (
    <ScrollView
      style={styles.page}
      contentContainerStyle={[
        styles.content,
        { paddingTop: top + spacing.xl, paddingBottom: bottom + spacing.xl },
        { paddingHorizontal: gutter },
      ]}
    >
      <StatusBar style="dark" />
      <View style={styles.column}>
        <Text accessibilityRole="header" style={styles.title}>
          Your Service Provider application
        </Text>
        {children}
      </View>
    </ScrollView>
  );
}

export const ApplicationLoading = () => (
  <GatePanel>
    <ActivityIndicator
      accessibilityLabel="Loading saved application"
      color={obColors.action}
      size="large"
    />
    <Text accessibilityLiveRegion="polite" style={styles.text}>
      Checking for saved work…
    </Text>
  </GatePanel>
);

type FailedProps = { reason: string | null; onRetry: () => void; onLeave: () => void };

export const ApplicationLoadFailed = ({ reason, onRetry, onLeave }: FailedProps) => (
  <GatePanel>
    <LiveBox accessibilityLiveRegion="assertive" accessibilityRole="alert" style={styles.words}>
      <Text style={[styles.text, styles.reason]}>
        {reason || 'Your saved application could not be loaded.'}
      </Text>
      <Text style={styles.text}>We have not replaced your saved work. Retry before editing.</Text>
    </LiveBox>
    <Button appearance="original-blue" title="Retry loading application" onPress={onRetry} />
    <Button appearance="original-blue" title="Back to Home" variant="outline" onPress={onLeave} />
  </GatePanel>
);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: obColors.surface },
  content: { flexGrow: 1, alignItems: 'center', justifyContent: 'center' },
  column: { width: '100%', maxWidth: PANEL_MAX_WIDTH, gap: spacing.base },
  title: { ...obType.titleLarge, color: obColors.ink, textAlign: 'center' },
  words: { gap: spacing.xs },
  text: { ...obType.body, color: obColors.inkBody, textAlign: 'center' },
  reason: { color: obColors.danger },
});
