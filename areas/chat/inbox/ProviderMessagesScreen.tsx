import { useRouter } from 'expo-router';
import { StyleSheet } from 'react-native';

import { providerChatRoute } from '@/areas/chat/chat-routes';
import { Inbox } from '@/areas/chat/inbox/Inbox';
import { ProviderChatView } from '@/areas/chat/provider/ProviderChatView';
import { NamedBox } from '@/components/NamedBox';
import { ScreenHeader } from '@/components/ScreenHeader';
import { obColors } from '@/components/theme/original-blue';
import { Routes } from '@/constants/routes';
import { useResponsive } from '@/hooks/useResponsive';

const SPLIT_FROM = 760;
const TEST_IDS = {
  split: 'provider-messages-split',
  list: 'provider-messages-list',
  thread: 'provider-messages-thread-pane',
};

/** The customers whom a Service Provider writes with. */
export default function ProviderMessagesScreen() {
  const router = useRouter();
  const { width, isDesktop } = useResponsive();
  return (
    <NamedBox accessibilityLabel="Service Provider messages" style={styles.screen}>
      {isDesktop ? (
        <ScreenHeader title="Messages" variant="large" />
      ) : (
        <ScreenHeader fallback={Routes.PROVIDER_TABS.DASHBOARD} title="Messages" />
      )}
      <Inbox
        empty={{
          text: 'Chats start when you send a quote.',
          action: 'See requests',
          onAction: () => router.push(Routes.PROVIDER_TABS.REQUESTS),
        }}
        isWide={width >= SPLIT_FROM}
        openChat={({ bookingId }) => router.push(providerChatRoute(bookingId))}
        renderChat={({ bookingId }) => <ProviderChatView bookingId={bookingId} />}
        testIDs={TEST_IDS}
        viewerRole="provider"
      />
    </NamedBox>
  );
}

const styles = StyleSheet.create({ screen: { backgroundColor: obColors.surface, flex: 1 } });
