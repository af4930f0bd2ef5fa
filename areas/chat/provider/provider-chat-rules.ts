/** What a Service Provider reads around a chat, and where its cards lead. */
import { buildRoute, Routes } from '@/constants/routes';
import type { ChatCardType } from '@/services/chat/chat.types';
import type { MediaErrorInfo } from '@/services/media/media-errors';
import { type CodeTable, entryOf } from '@/utils/code-words';

/** Why a chat can't be opened, and whether another try may help. */
export function unavailableWords({ status, code }: Pick<MediaErrorInfo, 'status' | 'code'>) {
  if (code === 'THREADS_DISABLED') {
    return { words: 'Chats are switched off for now.', mayHelp: false };
  }
  if (status === 403) {
    return { words: 'This chat is unavailable for this request.', mayHelp: false };
  }
  return { words: "Couldn't open this chat.", mayHelp: true };
}

/** The screens that a chat leads to. */
export const chatLinks = (bookingId: string) => {
  const to = (template: string) => buildRoute(template, { id: bookingId });
  return {
    job: to(Routes.PROVIDER.JOB_DETAIL),
    quote: to(Routes.PROVIDER.JOB_QUOTE),
    addOn: to(Routes.PROVIDER.JOB_CHANGE_ORDER),
    receipt: to(Routes.PROVIDER.JOB_RECEIPT),
  };
};

const CARD_LINKS: CodeTable<ChatCardType, keyof ReturnType<typeof chatLinks>> = {
  quote: 'quote',
  quote_updated: 'quote',
  counter_offer: 'quote',
  addon_quote: 'addOn',
  addon_approved: 'addOn',
  receipt: 'receipt',
};

/** Where the button of a card leads; null for a kind of card that this version doesn't know. */
export function cardRoute(cardType: ChatCardType | null | undefined, bookingId: string) {
  const link = entryOf(CARD_LINKS, cardType);
  return link ? chatLinks(bookingId)[link] : null;
}
