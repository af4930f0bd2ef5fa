import { QueryClientProvider } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';

import { ProfileMenuHost } from '@/areas/account/ProfileMenuHost';
import { ProfileSwitchNote } from '@/areas/account/ProfileSwitchNote';
import { AppUpdateGate } from '@/areas/app-update/AppUpdateGate';
import { TesterFeedbackButton } from '@/areas/feedback/TesterFeedbackButton';
import { VoiceFeedbackFrame } from '@/areas/feedback/VoiceFeedbackFrame';
import { VoiceFeedbackProvider } from '@/areas/feedback/VoiceFeedbackProvider';
import { InAppNoticeHost } from '@/areas/notifications/InAppNoticeHost';
import { PushNotificationGate } from '@/areas/notifications/PushNotificationGate';
import { BrandScreen } from '@/areas/shell/BrandScreen';
import { AccountQueryCacheGate } from '@/areas/shell/root-layout/AccountQueryCacheGate';
import { ErrorBoundary } from '@/areas/shell/root-layout/ErrorBoundary';
import { queryClient } from '@/areas/shell/root-layout/query-client';
import { RealtimeGate } from '@/areas/shell/root-layout/RealtimeGate';
import { RootStack } from '@/areas/shell/root-layout/RootStack';
import { useBoot } from '@/areas/shell/root-layout/useBoot';
import { AlertHost } from '@/components/AlertHost';
import { KeyboardAvoidingView } from '@/components/KeyboardAvoidingView';
import { OfflineBanner } from '@/components/OfflineBanner';
import { ToastProvider } from '@/components/ToastProvider';
import { hideLaunchPicture } from '@/platform/launch-picture';
import { StatusBar } from '@/platform/status-bar';

/** The boot screen first, then the whole app. Nothing reads the session or the settings before they are there. */
export function RootLayout() {
  const ready = useBoot();
  if (!ready) {
    return (
      <BrandScreen testID="boot-screen" markTestID="boot-brand-mark" onShown={hideLaunchPicture} />
    );
  }
  return (
    <View style={styles.root}>
      <QueryClientProvider client={queryClient}>
        {/* Before the screens, so that a new account's cache is empty by the time that a screen reads it. */}
        <AccountQueryCacheGate />
        <PushNotificationGate />
        <RealtimeGate />
        <AppUpdateGate />
        <StatusBar style="dark" />
        <VoiceFeedbackProvider>
          <ErrorBoundary>
            <KeyboardAvoidingView style={styles.root}>
              <OfflineBanner>
                <AlertHost />
                <ToastProvider />
                <InAppNoticeHost />
                <VoiceFeedbackFrame>
                  <RootStack />
                </VoiceFeedbackFrame>
                <TesterFeedbackButton />
                <ProfileMenuHost />
                <ProfileSwitchNote />
              </OfflineBanner>
            </KeyboardAvoidingView>
          </ErrorBoundary>
        </VoiceFeedbackProvider>
      </QueryClientProvider>
    </View>
  );
}

const styles = StyleSheet.create({ root: { flex: 1 } });
