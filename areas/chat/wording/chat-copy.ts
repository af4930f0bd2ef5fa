import { SUPPORT_NAME } from '@/areas/support/support-name';
import type { ChatMessage, ChatRole, Conversation, InboxItem } from '@/services/chat/chat.types';
import {
  DECLINE_REASON_OPTIONS,
  PROVIDER_DECLINE_REASON_LABELS,
} from '@/services/quotes/quote-wording';

type OtherParty = Conversation['otherParty'];

/** The other side as a title: a Service Provider's business before the person. */
export function partyTitle(otherParty: OtherParty, fallback: string): string {
  return businessOf(otherParty) || nameOf(otherParty) || fallback;
}

/** The person behind a business title. */
export const personUnderTitle = (otherParty: OtherParty): string | null =>
  businessOf(otherParty) ? nameOf(otherParty) || null : null;

const nameOf = (party: OtherParty) => party?.displayName?.trim() ?? '';
const businessOf = (party: OtherParty) =>
  party?.role === 'provider' ? (party.businessName?.trim() ?? '') : '';

type SupportFacts = Pick<
  ChatMessage,
  'messageType' | 'redacted' | 'systemEvent' | 'senderRole' | 'senderId'
>;
type Parties = Pick<Conversation, 'customerId' | 'providerId'>;

/** Whether the support team wrote this, and not one of the two parties or the service by itself. */
export function isSupportMessage(
  { messageType, redacted, systemEvent, senderRole, senderId }: SupportFacts,
  parties: Parties | null,
): boolean {
  if (messageType !== 'system' || redacted || systemEvent) return false;
  if (senderRole) return senderRole === 'support' || senderRole === 'admin';
  return Boolean(
    parties && senderId && senderId !== parties.customerId && senderId !== parties.providerId,
  );
}

/** Why a quote was declined, as this side of the chat reads it. */
function declineReasonWords(
  reason: string | null | undefined,
  viewerRole: ChatRole,
): string | null {
  const option = DECLINE_REASON_OPTIONS.find(({ value }) => value === reason);
  if (!option || option.value === 'other') return null;
  return viewerRole === 'customer' ? option.label : PROVIDER_DECLINE_REASON_LABELS[option.value];
}

type AutomaticLine = {
  event: string | null | undefined;
  /** The service's own words, for an event that has none here. */
  content: string;
  actorIsViewer: boolean;
  viewerRole: ChatRole;
  otherParty: OtherParty;
  reason?: string | null;
};

/** What happened to a quote or a booking, told from the viewer's side. */
function automaticLineText(line: AutomaticLine): string {
  const { event, content, actorIsViewer, viewerRole, otherParty, reason } = line;
  const isCustomer = viewerRole === 'customer';
  const other = nameOf(otherParty) || (isCustomer ? 'The Service Provider' : 'The customer');
  const told = (mine: string, theirs: string) =>
    actorIsViewer ? `You ${mine}.` : `${other} ${theirs}.`;

  switch (event) {
    case 'quote_sent':
      return told('sent a quote', 'sent a quote');
    case 'quote_withdrawn':
      return told('withdrew the quote', 'withdrew the quote');
    case 'quote_expired':
      return 'The quote expired.';
    case 'quote_updated':
      return told('updated the quote', 'updated the quote');
    case 'counter_offer_sent':
      return told('sent a budget counter-offer', 'sent a budget counter-offer');
    case 'counter_offer_accepted':
      return told('accepted the budget counter-offer', 'accepted your budget counter-offer');
    case 'counter_offer_declined':
      return told('declined the budget counter-offer', 'declined your budget counter-offer');
    case 'quote_declined': {
      const why = declineReasonWords(reason, viewerRole);
      const declined = told('declined the quote', 'declined your quote');
      return why ? `${declined} Reason: ${why}.` : declined;
    }
    case 'booking_confirmed':
      return told(`booked ${partyTitle(otherParty, 'the Service Provider')}`, 'booked you');
    case 'provider_reassigned_out':
      return `${SUPPORT_NAME} moved this booking to another Service Provider.`;
    case 'provider_reassigned_in':
      return isCustomer
        ? `${SUPPORT_NAME} assigned this booking to a new Service Provider.`
        : `${SUPPORT_NAME} assigned this booking to you.`;
    default:
      return content;
  }
}

type Viewer = { id: string | null | undefined; role: ChatRole; otherParty: OtherParty };
type SystemLine = Pick<
  ChatMessage,
  'redacted' | 'content' | 'systemEvent' | 'systemReason' | 'senderId'
>;

/** The words of an automatic line in the thread. */
export function chatSystemLineText(message: SystemLine, viewer: Viewer): string {
  const { redacted, content, systemEvent, systemReason, senderId } = message;
  if (redacted) return content;
  return automaticLineText({
    event: systemEvent,
    content,
    actorIsViewer: Boolean(viewer.id) && viewer.id === senderId,
    viewerRole: viewer.role,
    otherParty: viewer.otherParty,
    reason: systemReason,
  });
}

/** The newest message of a conversation, in one line of the inbox. */
export function inboxPreviewText(
  { lastMessage, otherParty }: Pick<InboxItem, 'lastMessage' | 'otherParty'>,
  viewerRole: ChatRole,
): string {
  if (!lastMessage) return 'No messages yet';
  const { messageType, senderRole, systemEvent, senderIsMe, preview } = lastMessage;
  if (messageType === 'system' && systemEvent) {
    return automaticLineText({
      event: systemEvent,
      content: preview,
      actorIsViewer: senderIsMe === true,
      viewerRole,
      otherParty,
    });
  }
  if (messageType === 'system' && senderRole === 'support') return `${SUPPORT_NAME}: ${preview}`;
  return senderIsMe ? `You: ${preview}` : preview;
}
