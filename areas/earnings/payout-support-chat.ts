import { supportChatRoute } from '@/areas/support/support-route-params';

/** The chat with Support in which a Service Provider asks about stopped payouts; `subject` stands in the question box. */
export const payoutSupportChat = (subject: string) =>
  supportChatRoute({ type: 'payment_issue', subject });
