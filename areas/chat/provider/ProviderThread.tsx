import { useRouter } from 'expo-router';
import { useQuery } from '@tanstack/react-query';

import { CallButton } from '@/areas/chat/CallButton';
import type { ChatAction } from '@/areas/chat/chat-action';
import { isBooked, requestSubtitle } from '@/areas/chat/job-words';
import type { OpenedChatProps } from '@/areas/chat/open/OpenedChat';
import { JobContext } from '@/areas/chat/provider/JobContext';
import { cardRoute, chatLinks } from '@/areas/chat/provider/provider-chat-rules';
import { ChatThread } from '@/areas/chat/thread/ChatThread';
import { supportChatRoute } from '@/areas/support/support-route-params';
import { ClipboardList, FileText, HelpCircle, Plus, Receipt } from '@/components/icons';
import { obColors } from '@/components/theme/original-blue';
import { useResponsive } from '@/hooks/useResponsive';
import { bookingQuery } from '@/services/bookings/booking.cache';
import { useAuthStore } from '@/services/session/auth.store';
import { MINUTE_MS } from '@/utils/manila-clock';

/** An open chat with what only Service Providers have in it. */
export function ProviderThread({ bookingId, conversation, onBack }: OpenedChatProps) {
  const router = useRouter();
  const viewerId = useAuthStore((state) => state.user?.id ?? null);
  const isWide = useResponsive().isDesktop && onBack !== undefined;
  const isJob = isBooked(conversation);
  const name = conversation.otherParty?.displayName;
  const booking = useQuery({
    ...bookingQuery(bookingId),
    enabled: isJob && (isWide || !name),
    staleTime: 5 * MINUTE_MS,
  });
  const title = name || booking.data?.customerName || 'Customer';
  const links = chatLinks(bookingId);

  const menuActions: ChatAction[] = [
    {
      key: isJob ? 'open-job' : 'open-request',
      label: isJob ? 'View job' : 'View request',
      icon: ClipboardList,
      onPress: () => router.push(isJob ? links.job : links.quote),
    },
    {
      key: 'get-help',
      label: 'Get help',
      icon: HelpCircle,
      onPress: () => router.push(supportChatRoute({ bookingId })),
    },
  ];
  const composerActions: ChatAction[] = [
    {
      key: 'quote',
      label: 'Send or update quote',
      icon: FileText,
      onPress: () => router.push(links.quote),
    },
    {
      key: 'addon',
      label: 'Send add-on quote',
      icon: Plus,
      onPress: () => router.push(links.addOn),
    },
    {
      key: 'receipt',
      label: 'View receipt',
      icon: Receipt,
      onPress: () => router.push(links.receipt),
    },
  ];

  return (
    <ChatThread
      accent={obColors.action}
      backLabel="Go back from customer chat"
      composerActions={composerActions}
      contextPanel={
        isWide ? (
          <JobContext
            booking={booking}
            bookingId={bookingId}
            conversation={conversation}
            customer={title}
          />
        ) : undefined
      }
      conversation={conversation}
      headerRight={<CallButton bookingId={bookingId} compact peerName={title} />}
      inputLabel="Message to customer"
      keepOnAppCopy="Keep chats here so support can help."
      menuActions={menuActions}
      onBack={onBack}
      onCardAction={({ cardType }) => {
        const route = cardRoute(cardType, bookingId);
        if (route) router.push(route);
      }}
      photoLabel="Send a photo to customer"
      sendLabel="Send message to customer"
      subtitle={requestSubtitle(conversation, 'Request')}
      title={title}
      viewerId={viewerId}
      viewerRole="provider"
      wide={isWide}
      workspaceLabel="Service Provider conversation"
    />
  );
}
