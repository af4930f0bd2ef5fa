/** Conversations and their messages as the service sends them. Times are ISO texts, amounts whole centavos. */
import { z } from 'zod';

import {
  flag,
  givenNumber,
  givenText,
  givenWord,
  id,
  lazy,
  maybe,
  number,
  record,
  text,
  word,
  type NewWord,
  type RecordOf,
} from '@/utils/record-fields';

/** The two sides of a conversation. */
export type ChatRole = 'customer' | 'provider';

export type ReadOnlyReason =
  | 'quote_declined'
  | 'quote_expired'
  | 'quote_withdrawn'
  | 'other_provider_booked'
  | 'request_cancelled'
  | 'request_closed'
  | 'invite_passed'
  | 'provider_suspended'
  | 'provider_reassigned'
  | NewWord;

type ChatEvent =
  | 'quote_sent'
  | 'quote_updated'
  | 'quote_withdrawn'
  | 'quote_expired'
  | 'quote_declined'
  | 'counter_offer_sent'
  | 'counter_offer_accepted'
  | 'counter_offer_declined'
  | 'booking_confirmed'
  | 'provider_reassigned_out'
  | 'provider_reassigned_in'
  | NewWord;

export type ChatCardType =
  | 'quote'
  | 'quote_updated'
  | 'addon_quote'
  | 'addon_approved'
  | 'receipt'
  | 'counter_offer'
  | NewWord;

export type ChatCardStatus =
  | 'submitted'
  | 'pending'
  | 'accepted'
  | 'approved'
  | 'paid'
  | 'declined'
  | 'superseded'
  | 'expired'
  | NewWord;

export type SentMessageType = 'text' | 'image' | 'voice';
type ChatMessageType = SentMessageType | 'system' | NewWord;
/** "support" and "admin" are the service's own people. */
type ChatSenderRole = ChatRole | 'support' | 'admin' | NewWord;

export type ReportReason = 'spam' | 'harassment' | 'scam_or_off_platform';

const otherPartyRecord = lazy(() =>
  record({
    userId: text(),
    role: word<ChatRole>(),
    displayName: text(),
    /** Only a Service Provider has one. */
    businessName: text(),
    avatarUrl: text(),
    /** The Service Provider's profile, which customers can open. */
    providerId: text(),
  }),
);

/** Whether one can still write, and if not, why. */
const writing = lazy(() => ({
  /** None counts as open. */
  state: word<'open' | 'read_only'>(),
  stateReason: word<ReadOnlyReason>(),
}));

export const conversationRecord = lazy(() =>
  record({
    id: id(),
    bookingId: givenText(),
    /** A request is still being quoted. */
    stage: word<'request' | 'booking'>(),
    ...writing(),
    customerId: text(),
    /** The user id, as messages name their sender; the profile's id is `otherParty.providerId`. */
    providerId: text(),
    otherParty: maybe(otherPartyRecord()),
    context: maybe(record({ serviceName: text(), city: text(), barangay: text() })),
  }),
);
/** What a customer and one Service Provider write about one job. */
export type Conversation = RecordOf<typeof conversationRecord>;

/** Tells that a conversation has closed, or opened again. */
export const conversationStateRecord = lazy(() => record({ conversationId: id(), ...writing() }));
export type ConversationStateEvent = RecordOf<typeof conversationStateRecord>;

const lastMessageRecord = lazy(() =>
  record({
    messageType: givenWord<ChatMessageType>(),
    senderRole: word<ChatSenderRole>(),
    systemEvent: word<ChatEvent>(),
    /** A short text of the message. */
    preview: givenText(),
    senderIsMe: flag(),
    createdAt: text(),
  }),
);

export const inboxItemRecord = lazy(() =>
  conversationRecord().extend({
    /** Goes before the service's name in `context`. */
    service: text(),
    lastMessage: maybe(lastMessageRecord()),
    /** What the other side wrote and the viewer hasn't read. */
    unreadCount: givenNumber().catch(0),
    /** The row's time when nobody has written yet. */
    updatedAt: text(),
  }),
);
/** A conversation in the list of all of them. */
export type InboxItem = RecordOf<typeof inboxItemRecord>;

export const inboxMetaRecord = lazy(() =>
  record({
    total: givenNumber().catch(0),
    page: givenNumber().catch(1),
    pageSize: givenNumber().catch(20),
    totalPages: givenNumber().catch(0),
  }),
);
export type InboxMeta = RecordOf<typeof inboxMetaRecord>;

const chatMediaRecord = lazy(() =>
  record({
    id: text(),
    kind: word<'photo' | 'voice'>(),
    /** A signed address, good until `expiresAt`. */
    url: text(),
    expiresAt: text(),
    /** Only a voice note has one. */
    durationMs: number(),
  }),
);
export type ChatMedia = RecordOf<typeof chatMediaRecord>;

const cardPayloadRecord = lazy(() =>
  record({
    amountCentavos: number(),
    /** Centavos too; stands where `amountCentavos` doesn't. */
    proposedAmount: number(),
    scope: text(),
    status: word<ChatCardStatus>(),
    quoteId: text(),
  }),
);

export const chatMessageRecord = lazy(() =>
  record({
    id: id(),
    conversationId: givenText(),
    senderId: text(),
    senderRole: word<ChatSenderRole>(),
    messageType: givenWord<ChatMessageType>(),
    /** The text, or what was typed with a photo or a voice note. */
    content: givenText(),
    /** What was typed with a photo or a voice note; goes before `content`. */
    caption: text(),
    media: maybe(chatMediaRecord()),
    /** The photo of a message without `media`. */
    imageUrl: text(),
    /** Its recipient has read it. */
    isRead: z.boolean().catch(false),
    createdAt: givenText(),
    /** Given by the app that sent it: it tells its own message by this. */
    clientMessageId: text(),
    /** The service has blanked it; `content` is what stands there instead. */
    redacted: flag(),
    /** What an automatic line is about; its sender caused it. */
    systemEvent: word<ChatEvent>(),
    /** Why a quote was declined. */
    systemReason: text(),
    cardType: word<ChatCardType>(),
    cardPayload: maybe(cardPayloadRecord()),
    /** The record that the card points at: a quote's id on the cards of quotes. */
    cardRefId: text(),
    quoteId: text(),
    /** Comes only with the answer to a send: what the service has to say about the text. */
    contactNotice: text(),
  }),
);
export type ChatMessage = RecordOf<typeof chatMessageRecord>;
