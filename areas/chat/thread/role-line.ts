import type { ChatRole, Conversation } from '@/services/chat/chat.types';

/** Where the service doesn't say who the other side is, the viewer's own side tells. */
export const isWithProvider = ({ otherParty }: Conversation, viewerRole: ChatRole): boolean =>
  (otherParty?.role ?? (viewerRole === 'customer' ? 'provider' : 'customer')) === 'provider';

/** The line under the other side's name: who they are, and what job it is about. */
export function chatRoleLine(
  conversation: Conversation,
  viewerRole: ChatRole,
  subtitle?: string | null,
  personName?: string,
): string {
  const { serviceName, city } = conversation.context ?? {};
  const job = [serviceName, city].filter((part) => part?.trim());
  return [
    personName?.trim(),
    isWithProvider(conversation, viewerRole) ? 'Service Provider' : 'Customer',
    ...(job.length > 0 ? job : [subtitle]),
  ]
    .filter(Boolean)
    .join(' · ');
}
