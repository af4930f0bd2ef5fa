import { useRouter } from 'expo-router';
import { StyleSheet } from 'react-native';

import { customerChatRoute } from '@/areas/chat/chat-routes';
import { CustomerChatView } from '@/areas/chat/customer/CustomerChatView';
import { Inbox } from '@/areas/chat/inbox/Inbox';
import { NamedBox } from '@/components/NamedBox';
import { ScreenHeader } from '@/components/ScreenHeader';
import { obColors } from '@/components/theme/original-blue';
import { Routes } from '@/constants/routes';
import { useResponsive } from '@/hooks/useResponsive';
import type { InboxItem } from '@/services/chat/chat.types';

const TEST_IDS = {
  split: 'messages-split',
  list: 'messages-list-pane',
  thread: 'messages-thread-pane',
};

/** The Messages tab: the Service Providers whom a customer writes with. */
export default function CustomerMessagesScreen() {
  const router = useRouter();
  return (
    <NamedBox accessibilityLabel="Customer messages" style={styles.screen}>
      <ScreenHeader title="Messages" variant="large" />
      <Inbox
        empty={{
          text: 'Service Providers can message you after they send a quote.',
          action: 'Book a service',
          onAction: () => router.push(Routes.TABS.HOME),
        }}
        isWide={useResponsive().isDesktop}
        openChat={(item) => router.push(customerChatRoute(item.bookingId, threadProvider(item)))}
        renderChat={(item) => (
          <CustomerChatView
            bookingId={item.bookingId}
            embedded
            providerUserId={threadProvider(item)}
          />
        )}
        testIDs={TEST_IDS}
        viewerRole="customer"
      />
    </NamedBox>
  );
}

const threadProvider = ({ otherParty }: InboxItem) =>
  otherParty?.role === 'provider' ? otherParty.userId : null;

const styles = StyleSheet.create({ screen: { backgroundColor: obColors.surface, flex: 1 } });
