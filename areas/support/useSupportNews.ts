import { useSocketEvent } from '@/hooks/useSocketEvent';
import { fieldsOf } from '@/utils/records';

/** Hears of every new message in the person's support cases. */
export const useSupportNews = (onNews: (ticketId: unknown) => void): void =>
  useSocketEvent('support:message', (payload) => onNews(fieldsOf(payload).ticketId));
