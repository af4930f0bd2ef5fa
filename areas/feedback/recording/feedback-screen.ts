/** Names the screen that a tester is on, without anything personal: no ids, no addresses, no free text. */
import type { FeedbackArea } from '@/services/feedback/voice-feedback.types';

const LONGEST_ROUTE = 200;
const LONGEST_WORD = 30;
const UUID = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i;
const FIVE_DIGITS = /\d{5}/;
const ONLY_DIGITS = /^\d+$/;

const QUERY_NAMES = ['tab', 'view', 'step', 'section'];
const PLAIN_VALUE = /^[a-z\d_-]{1,30}$/;

const AREAS: ReadonlyMap<string | undefined, FeedbackArea> = new Map([
  ['(tabs)', 'customer'],
  ['customer', 'customer'],
  ['(provider-tabs)', 'provider'],
  ['provider', 'provider'],
  ['provider-onboarding', 'provider'],
  ['staff', 'provider'],
]);

/** The name of a parameter, as in "[id]". */
export const isParameter = (piece: string): boolean => /^\[.+\]$/.test(piece);

function looksLikeValue(piece: string): boolean {
  if (isParameter(piece)) return false;
  return (
    piece.length > LONGEST_WORD ||
    piece.includes('@') ||
    [UUID, ONLY_DIGITS, FIVE_DIGITS].some((pattern) => pattern.test(piece))
  );
}

/** "/customer/booking/:id" for the router's segments of a booking. */
export function routePatternFromSegments(segments: readonly (string | undefined)[]): string {
  const pieces = segments
    .flatMap((segment = '') => (segment.split(/[?#]/)[0] ?? '').split('/'))
    .filter((piece) => piece !== '')
    .map((piece) =>
      looksLikeValue(piece) ? ':id' : piece.replace(/[^A-Za-z\d_\-.[\]():]/gu, '_'),
    );
  return `/${pieces.join('/')}`.slice(0, LONGEST_ROUTE);
}

type Query = string | Readonly<Record<string, unknown>> | null | undefined;

/** The few parameters that tell one view of a screen from another, as "tab=quotes&step=2", or null. */
export function allowlistedRouteQuery(query: Query): string | null {
  const kept = new Map<string, string>();
  for (const [name, value] of pairsOf(query)) {
    if (QUERY_NAMES.includes(name) && !kept.has(name) && PLAIN_VALUE.test(value))
      kept.set(name, value);
  }
  return [...kept].map(([name, value]) => `${name}=${value}`).join('&') || null;
}

function pairsOf(query: Query): [name: string, value: string][] {
  if (!query) return [];
  if (typeof query !== 'string')
    return Object.entries(query).flatMap(([name, value]) =>
      typeof value === 'string' ? [[name, value]] : [],
    );
  const [text = ''] = query.slice(query.indexOf('?') + 1).split('#');
  return text.split('&').flatMap((pair) => {
    const end = pair.indexOf('=');
    return end > 0 ? [[pair.slice(0, end), pair.slice(end + 1)]] : [];
  });
}

/** The side of the app that a screen belongs to; a shared one belongs to the side of whoever looks at it. */
export function areaForSegments(
  segments: readonly (string | undefined)[],
  role?: string | null,
): FeedbackArea {
  const isProvider = role === 'provider' || role === 'provider_staff';
  return AREAS.get(segments[0]) ?? (isProvider ? 'provider' : 'customer');
}
