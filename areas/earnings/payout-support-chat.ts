import { Routes } from '@/constants/routes';

/** The chat with Support in which a Service Provider asks about stopped payouts; `subject` stands in the question box. */
export const payoutSupportChat = (subject: string) => ({
  pathname: Routes.SUPPORT.CHAT,
  params: { type: 'payment_issue', subject },
});
