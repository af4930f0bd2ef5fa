import { jobPlace } from '@/areas/chat/job-words';
import { inboxPreviewText, partyTitle } from '@/areas/chat/wording/chat-copy';
import type { ChatRole, InboxItem } from '@/services/chat/chat.types';
import { formatAge } from '@/utils/manila-date';

/** What the row of a conversation says. */
export function conversationRowWords(item: InboxItem, viewerRole: ChatRole, now: number) {
  const { otherParty, lastMessage, updatedAt, service, context, unreadCount, state } = item;
  return {
    title: partyTitle(otherParty, 'Conversation'),
    /** Whose initials stand in for the photo. */
    person: otherParty?.displayName,
    time: formatAge(lastMessage?.createdAt || updatedAt, now),
    preview: inboxPreviewText(item, viewerRole),
    about: [service || context?.serviceName, jobPlace(item)].filter(Boolean).join(' · '),
    unread: unreadCount > 0 ? `${unreadCount} unread` : '',
    isReadOnly: state === 'read_only',
  };
}

/** What a screen reader says of the row. */
export function conversationRowLabel(
  item: InboxItem,
  viewerRole: ChatRole = 'customer',
  now: number = Date.now(),
): string {
  const { title, unread, preview, time, isReadOnly } = conversationRowWords(item, viewerRole, now);
  return [title, unread, preview, time, isReadOnly && 'read-only'].filter(Boolean).join(', ');
}
