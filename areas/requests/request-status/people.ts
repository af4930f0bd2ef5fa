/** The Service Providers of a request: those who answered and those whom it went to. */
import type { ObTagTone } from '@/components/ObStatusTag';
import { canMessageAbout, isQuoteLive } from '@/services/quotes/quote-state';
import type { Quote } from '@/services/quotes/quote.types';
import type { InvitedProvider } from '@/services/requests/job-request.types';
import { isNumber } from '@/utils/records';

const NAMELESS_PROVIDER = 'Service Provider';

export interface Answer {
  quote: Quote;
  name: string;
  live: boolean;
  canMessage: boolean;
}

/** The quotes, those that can still be chosen first. */
export function answersOf(
  quotes: readonly Quote[],
  { now, threadsEnabled }: { now: number; threadsEnabled: boolean },
): Answer[] {
  const answers = quotes.map((quote): Answer => {
    const live = isQuoteLive(quote, now);
    return {
      quote,
      live,
      name: quote.provider?.name?.trim() || NAMELESS_PROVIDER,
      canMessage: canMessageAbout(quote, live, threadsEnabled),
    };
  });
  return [...answers.filter(({ live }) => live), ...answers.filter(({ live }) => !live)];
}

export const invitedName = ({ displayName }: InvitedProvider): string =>
  displayName?.trim() || NAMELESS_PROVIDER;

const isReachable = ({ state }: InvitedProvider) =>
  state === 'viewed' || state === 'not_viewed_yet';

/** Somebody who has quoted can be written to by the rule for quotes. */
export function canMessageInvited(
  provider: InvitedProvider,
  answers: readonly Answer[],
  threadsEnabled: boolean,
): boolean {
  if (!provider.providerUserId) return false;
  if (provider.conversationId) return true;
  const own = answers.filter(({ quote }) => quote.providerId === provider.providerId);
  return own.length > 0
    ? own.some(({ canMessage }) => canMessage)
    : threadsEnabled && isReachable(provider);
}

export interface StripEntry {
  providerId: string;
  providerUserId?: string | null;
  quoteId?: string;
  name: string;
  photoUrl?: string | null;
  rating: number | null;
  status: { label: string; tone: ObTagTone };
  canMessage: boolean;
}

const STRIP_STATES: Readonly<Record<string, StripEntry['status']>> = {
  viewed: { label: 'Viewed', tone: 'sage' },
  not_available: { label: 'Unavailable', tone: 'neutral' },
};

const ratingOf = (value: unknown): number | null => (isNumber(value) ? value : null);

/** Everybody on the request, once each: first those who quoted. */
export function stripEntries(
  answers: readonly Answer[],
  invited: readonly InvitedProvider[],
  threadsEnabled: boolean,
): StripEntry[] {
  const entries = new Map<string, StripEntry>();
  for (const { quote, name, canMessage } of answers) {
    const { providerId, providerUserId, provider } = quote;
    if (!providerId || entries.has(providerId)) continue;
    entries.set(providerId, {
      providerId,
      providerUserId,
      quoteId: quote.id,
      name,
      photoUrl: provider?.photoUrl,
      rating: provider?.isNew ? null : ratingOf(provider?.ratingAverage) || null, // 0 stands for none
      status: { label: 'Quoted', tone: 'soft' },
      canMessage,
    });
  }
  for (const provider of invited) {
    const { providerId, providerUserId, avatarUrl, averageRating, state } = provider;
    if (!providerId || entries.has(providerId)) continue;
    entries.set(providerId, {
      providerId,
      providerUserId,
      name: invitedName(provider),
      photoUrl: avatarUrl,
      rating: ratingOf(averageRating),
      status: STRIP_STATES[state] ?? { label: 'Waiting', tone: 'oat' },
      canMessage: canMessageInvited(provider, [], threadsEnabled),
    });
  }
  return [...entries.values()];
}
