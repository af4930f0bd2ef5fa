/** What the query cache holds of conversations. */
import type { QueryClient } from '@tanstack/react-query';

import { markStale } from '@/utils/mark-stale';

/** Begins the keys of every list of conversations. */
export const CHAT_INBOXES_KEY = ['chat-inbox'] as const;
export const CHAT_INBOX_KEY = [...CHAT_INBOXES_KEY, 'all'] as const;
export const CHAT_UNREAD_KEY = ['chat-unread'] as const;

/** A message came, was read, or a conversation opened or closed. */
export const conversationsChanged = (queryClient: QueryClient) =>
  markStale(queryClient, [CHAT_INBOX_KEY, CHAT_UNREAD_KEY]);
