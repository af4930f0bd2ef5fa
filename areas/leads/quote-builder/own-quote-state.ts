/** Where a Service Provider's own quote stands, and what can still be done with it. */
import { leadsToJob, MY_QUOTE_STATUS_LABELS } from '@/areas/leads/quote-words';
import type { OwnQuote, QuoteDisplayStatus } from '@/services/quotes/quote.types';
import { instantOf } from '@/utils/manila-clock';

/** Said of a quote whose state in the customer's eyes isn't known. */
const OWN_STATUS_WORDS: Readonly<Record<string, string>> = {
  submitted: 'Waiting for the customer',
  accepted: 'Accepted by the customer',
  declined: 'Not accepted',
  withdrawn: 'Withdrawn',
  expired: 'Expired',
};

type OwnQuoteState = {
  /** Null as long as the list of quotes that could tell is being read. */
  label: string | null;
  isWaiting: boolean;
  canMessage: boolean;
  canWithdraw: boolean;
  isJob: boolean;
};

const labelOf = (status: string, displayStatus?: string | null) =>
  (displayStatus && MY_QUOTE_STATUS_LABELS[displayStatus]) || OWN_STATUS_WORDS[status] || status;

/** Its time is up, though nobody has told of it yet. */
const hasRunOut = ({ status, expiresAt }: Pick<OwnQuote, 'status' | 'expiresAt'>, now: number) =>
  status === 'submitted' && (instantOf(expiresAt) ?? Infinity) <= now;

/** `isListRead`: the list of quotes has answered or failed, so no better word than the quote's own status will come. */
export function ownQuoteState(
  quote: Pick<OwnQuote, 'status' | 'expiresAt'>,
  shownStatus: QuoteDisplayStatus | null | undefined,
  isListRead: boolean,
  now: number,
): OwnQuoteState {
  const { status } = quote;
  const isWaitingStill = !shownStatus || shownStatus === 'waiting';
  const displayStatus = isWaitingStill && hasRunOut(quote, now) ? 'expired' : shownStatus;
  const isKnown = Boolean(displayStatus) || isListRead;
  const stage = displayStatus || (status === 'submitted' ? 'waiting' : status);
  const isWaiting = stage === 'waiting';
  return {
    label: isKnown ? labelOf(status, displayStatus) : null,
    isWaiting,
    canMessage: isKnown && ['waiting', 'accepted', 'booked'].includes(stage),
    canWithdraw: isKnown && isWaiting,
    isJob: isKnown && leadsToJob(stage),
  };
}
