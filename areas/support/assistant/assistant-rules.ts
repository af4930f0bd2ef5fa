import { buildSettings } from '@/constants/build-settings';
import type {
  HelpAudience,
  HelpContext,
  HelpTopic,
  SupportChatAnswer,
} from '@/services/support/support-chat.types';
import type { NewWord } from '@/utils/record-fields';

export const HELP_QUESTION_MIN_LENGTH = 2;
/** The automated help takes one short question; anything longer is for a person. */
const HELP_QUESTION_MAX_LENGTH = 250;
export const HELP_MESSAGE_MAX_LENGTH = 2000;
export const ANSWER_REASON_MAX_LENGTH = 300;

export const EMERGENCY_LINE = 'If anyone is in immediate danger, call 911 first.';

/** What the assistant can be opened on. */
export type OpeningTopic = Exclude<HelpTopic, NewWord>;

export type HelpStarter = { title: string; question: string };

/** A first question for people who don't know what to ask. */
const HELP_STARTERS: Readonly<Record<HelpAudience, HelpStarter>> = {
  customer: {
    title: 'Check my area',
    question: 'How do I check whether Dalvenora is available in my area?',
  },
  provider: { title: 'Apply to join', question: 'How do I apply as a Service Provider?' },
};

export function starterFor(
  audience: HelpAudience,
  topic: OpeningTopic | null,
  isSignedIn: boolean,
): HelpStarter | null {
  if (topic === 'application') return HELP_STARTERS.provider;
  // Whoever works here already has applied.
  return audience === 'provider' && isSignedIn ? null : HELP_STARTERS[audience];
}

/** The side that questions are asked for, where it isn't the person's own. */
export function askingAudienceOf(
  audience: HelpAudience,
  topic: OpeningTopic | null,
  role: string | null,
): HelpAudience | undefined {
  if (topic === 'application') return 'provider';
  if (role === null) return undefined;
  const ownSide = role === 'customer' ? 'customer' : 'provider';
  return ownSide === audience ? undefined : audience;
}

const URGENT_HELP_TOPICS: ReadonlySet<unknown> = new Set(['safety', 'payment']);
/** Somebody in danger, or whose money is missing, should talk to a person. */
export const isUrgent = (...topics: (HelpTopic | null | undefined)[]): boolean =>
  topics.some((topic) => URGENT_HELP_TOPICS.has(topic));

/** An answer can make the matter more serious, never less. */
export function raisedTopic(
  topic: HelpTopic | null,
  reason: SupportChatAnswer['handoffReason'],
): HelpTopic | null {
  if (reason === 'safety') return reason;
  if (reason === 'payment') return topic === 'safety' ? topic : reason;
  return reason === 'account' ? (topic ?? reason) : topic;
}

export function canAsk(text: string): boolean {
  const { length } = text.trim();
  return length >= HELP_QUESTION_MIN_LENGTH && length <= HELP_QUESTION_MAX_LENGTH;
}

export function lengthNotice(text: string, longest = HELP_MESSAGE_MAX_LENGTH): string | null {
  if (text.trim().length <= HELP_QUESTION_MAX_LENGTH) return null;
  return text.length >= longest
    ? 'This is the longest message you can send. Choose Talk to a person to send it.'
    : 'That is longer than one question. Choose Talk to a person to send all of it.';
}

export function linkedLine({ bookingId, projectId, businessAccountId }: HelpContext) {
  if (bookingId) return 'Linked to this booking';
  if (projectId) return 'Linked to this project';
  return businessAccountId ? 'Linked to this company account' : null;
}

/** Where an answer comes from, if that is a page of the public website: no other site is opened from here. */
export function websitePage(
  source: string,
  websiteHost: string = buildSettings.websiteHost,
): string | null {
  const host = websiteHost.trim().toLowerCase();
  if (host === '') return null;
  const isPath = source.startsWith('/') && !source.startsWith('//');
  const address = isPath ? `https://${host}${source}` : source;
  const isOwn = [`https://${host}`, `https://www.${host}`].some((origin) =>
    `${address.toLowerCase()}/`.startsWith(`${origin}/`),
  );
  return isOwn ? address : null;
}
