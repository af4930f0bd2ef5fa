/** What the help assistant is told and answers. */
import {
  flag,
  givenText,
  givenWord,
  id,
  lazy,
  list,
  maybe,
  record,
  text,
  word,
  type NewWord,
  type RecordOf,
} from '@/utils/record-fields';

/** The side of the marketplace whose help is asked for. */
export type HelpAudience = 'customer' | 'provider';

/** What a conversation is about. "application": somebody wants to become a Service Provider. */
export type HelpTopic = 'safety' | 'payment' | 'account' | 'application' | NewWord;

const supportAnswerRecord = lazy(() =>
  record({
    /** An answer without one can't be rated. */
    id: text(),
    text: text(),
    aiAssisted: flag(),
    /** A screen of the app ("app:jobs"), a web address, or a path of the public website. */
    sourceUrl: text(),
    sourceLabel: givenText(),
  }),
);
export type SupportAnswer = RecordOf<typeof supportAnswerRecord>;

export const supportChatAnswerRecord = lazy(() =>
  record({
    /** Ties the next question, and a person who takes over, to this conversation. */
    contextToken: text(),
    answer: maybe(supportAnswerRecord()),
    notice: text(),
    /** Why a person should take over. */
    handoffReason: word<'safety' | 'payment' | 'account'>(),
  }),
);
export type SupportChatAnswer = RecordOf<typeof supportChatAnswerRecord>;

const supportTopicRecord = lazy(() =>
  record({
    id: id(),
    label: id(),
    topic: givenWord<HelpTopic>(),
    /** Asks the topic's question, calls a person, or only sets the topic. */
    action: givenWord<'ask' | 'person' | 'topic'>(),
    question: text(),
  }),
);
export type SupportTopic = RecordOf<typeof supportTopicRecord>;

export const supportTopicListRecord = lazy(() => record({ topics: list(supportTopicRecord()) }));

/** When people of the support team can answer. */
export const supportAvailabilityRecord = lazy(() => record({ message: text() }));

/** The record that help is asked about; lower-case ids. */
export type HelpContext = {
  bookingId?: string;
  projectId?: string;
  businessAccountId?: string;
};

export type SupportHandoffRequest = HelpContext & {
  /** The same for every try, so that the service opens one case. */
  requestId: string;
  /** The person's own words. */
  message?: string;
  contextToken?: string;
  topic?: string;
  audience: HelpAudience;
};

export type SupportAnswerRating = {
  answerId: string;
  helpful: boolean;
  reason?: string;
  audience?: HelpAudience;
};

/** The case that a person takes over. */
export const openedCaseRecord = lazy(() => record({ id: id() }));
export type OpenedCase = RecordOf<typeof openedCaseRecord>;
