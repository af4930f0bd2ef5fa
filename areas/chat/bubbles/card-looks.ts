import type { ObTagTone } from '@/components/ObStatusTag';
import { FileText, type IconComponent, Receipt } from '@/components/icons';
import type { ChatCardStatus, ChatCardType, ChatMessage } from '@/services/chat/chat.types';
import { type CodeTable, entryOf } from '@/utils/code-words';

export type CardLook = { title: string; action: string; tone: ObTagTone; icon: IconComponent };

const look = (title: string, action: string, tone: ObTagTone, icon = FileText): CardLook => ({
  title,
  action,
  tone,
  icon,
});

const CARDS: CodeTable<ChatCardType, CardLook> = {
  quote: look('Quote sent', 'Open quote', 'soft'),
  quote_updated: look('Quote updated', 'Open updated quote', 'soft'),
  addon_quote: look('Add-on quote', 'Review add-on', 'oat'),
  addon_approved: look('Add-on approved', 'View add-on', 'sage'),
  receipt: look('Job receipt', 'View receipt', 'success', Receipt),
  counter_offer: look('Budget counter-offer', 'Review counter-offer', 'oat'),
};

const COUNTER_OFFER_TONES: Partial<CodeTable<ChatCardStatus, ObTagTone>> = {
  accepted: 'sage',
  declined: 'neutral',
};

/** How a card of this type looks; none for a message that is no card. */
export function cardLookOf({
  cardType,
  cardPayload,
}: Pick<ChatMessage, 'cardType' | 'cardPayload'>): CardLook | null {
  const usual = entryOf(CARDS, cardType);
  const tone = cardType === 'counter_offer' && entryOf(COUNTER_OFFER_TONES, cardPayload?.status);
  return usual && tone ? { ...usual, tone } : usual;
}

/** Centavos. */
export const cardAmount = ({ cardPayload }: Pick<ChatMessage, 'cardPayload'>) =>
  cardPayload?.amountCentavos ?? cardPayload?.proposedAmount;

const STATUS_LABELS: CodeTable<ChatCardStatus, string> = {
  submitted: 'Waiting for review',
  pending: 'Pending approval',
  accepted: 'Accepted',
  approved: 'Approved',
  paid: 'Paid',
  declined: 'Declined',
  superseded: 'Updated',
  expired: 'Expired',
};

/** The words of a card's tag; a status that this version doesn't know says itself. */
export const cardStatusLabel = (status: ChatCardStatus | null | undefined): string | null =>
  status ? (entryOf(STATUS_LABELS, status) ?? status) : null;
