import { type QueryClient, useQueryClient } from '@tanstack/react-query';
import { useRef, useState } from 'react';

import { GONE_COPY, type GoneReason } from '@/areas/leads/quote-builder/gone';
import { quoteOf, type QuoteFields } from '@/areas/leads/quote-builder/quote-fields';
import type { QuoteForm } from '@/areas/leads/quote-builder/useQuoteForm';
import { quotedRequestQuery, type QuoteRequest } from '@/areas/leads/quote-builder/useQuoteRequest';
import { useIsInFront } from '@/hooks/useIsInFront';
import { unsentInput, usePress } from '@/hooks/usePress';
import { useStandingTerms } from '@/hooks/useStandingTerms';
import { getErrorMessage } from '@/services/http/error-message';
import { isLostAnswer } from '@/services/http/lost-answer';
import { apiErrorInfo } from '@/services/media/media-errors';
import { quoteChanged } from '@/services/provider/provider-work.cache';
import { sendQuote } from '@/services/quotes/own-quote.service';
import type { QuoteSubmission } from '@/services/quotes/quote.types';
import type { ProviderJobRequest, SavedNotice } from '@/services/requests/job-request.types';
import { showToast } from '@/services/toast.service';
import { uuidV4 } from '@/utils/uuid-v4';

const ALREADY_SENT = 'You already sent a quote for this request.';

const GONE_BY_CODE: Readonly<Record<string, GoneReason>> = {
  REQUEST_TAKEN: 'taken',
  REQUEST_CLOSED: 'ended',
};

const BUDGET_CHANGED = "The customer's budget changed. Check it below and send again.";

const REFUSALS: Readonly<Record<string, string>> = {
  ACCEPT_BUDGET_UNAVAILABLE:
    'This customer has not set a budget you can accept. Enter your own price instead.',
  ACCEPT_BUDGET_PRICE_MISMATCH: BUDGET_CHANGED,
  QUOTE_SLOT_INVALID: 'That time is too soon now. Choose a later window or another date.',
};

/** For whoever has left the form, and would believe that the customer has the quote. */
function wordsElsewhere(failure: unknown): string {
  if (isLostAnswer(failure)) return "We couldn't confirm your quote. Open the request to check it.";
  const code = apiErrorInfo(failure).code ?? '';
  const gone = GONE_BY_CODE[code];
  const reason = gone ? GONE_COPY[gone].body : REFUSALS[code];
  return `Your quote wasn't sent. ${reason ?? getErrorMessage(failure, 'Open the request to try again.')}`;
}

type Sent = { fields: QuoteFields; quote: QuoteSubmission };

const pressOf = (id: string) => `quote ${id}`;

/** What went out from a form that was left before its answer came, and maybe didn't arrive. */
export const unsentQuote = (queryClient: QueryClient, id: string) =>
  unsentInput<Sent>(queryClient, pressOf(id));

/** Sends the quote of the form once, and knows what to do with every answer. */
export function useQuoteSend(quoted: QuoteRequest, form: QuoteForm) {
  const { id, ownerId, request, gone, noteGone, noteQuoted, noteUnheard } = quoted;
  const queryClient = useQueryClient();
  const isInFront = useIsInFront();
  const [earlier] = useState(() => unsentQuote(queryClient, id)?.quote);
  /** The same for every try from this screen: the service tells a further try from a second quote by it. */
  const [clientRequestId] = useState(() => earlier?.clientRequestId ?? uuidV4());
  const [check, setCheck] = useState<'checking' | 'unconfirmed' | null>(null);
  const [error, setError] = useState('');
  /** The last one that nobody has heard of. What arrived of two tries is the first. */
  const unheard = useRef(earlier);

  const hasBudgetStood = useStandingTerms(request && [form.budget]);
  const isReady = request !== undefined && gone === null && form.missing.length === 0;

  function showSaved(saved: ProviderJobRequest) {
    const { queryKey } = quotedRequestQuery(id, ownerId);
    void queryClient.cancelQueries({ queryKey, exact: true });
    queryClient.setQueryData(queryKey, saved);
    void quoteChanged(queryClient, id, { isRequestRead: true });
  }

  function announce(notice: SavedNotice | undefined, quote: QuoteSubmission) {
    const isOther = unheard.current && JSON.stringify(unheard.current) !== JSON.stringify(quote);
    if (notice?.replayed) {
      if (isOther) showToast(ALREADY_SENT, 'info');
    } else if (notice?.contactNotice) showToast(notice.contactNotice, 'info');
    else showToast('Quote sent. The customer has been told.', 'success');
  }

  /** Puts a refusal where it can be mended. */
  function showRefusal(failure: unknown) {
    const code = apiErrorInfo(failure).code ?? '';
    const reason = GONE_BY_CODE[code];
    if (reason) {
      noteGone(reason);
      return;
    }
    if (code === 'ACCEPT_BUDGET_UNAVAILABLE') form.change({ acceptsBudget: false });
    const words = 'Could not send your quote. Check your connection and try again.';
    setError(REFUSALS[code] ?? getErrorMessage(failure, words));
  }

  const sending = usePress({
    what: pressOf(id),
    send: ({ quote }: Sent) => sendQuote(id, quote, () => setCheck('checking')),
    changed(_, failure, sent) {
      if (sent?.request) showSaved(sent.request);
      // After a refusal, too, the request is another one than the form shows: its budget, or that it can be quoted.
      else void quoteChanged(queryClient, id);
    },
    onDone(sent, { quote }) {
      setCheck(null);
      noteQuoted();
      if (!sent.request) announce(sent.notice, quote);
    },
    onFailed(failure, { quote }) {
      const isUnheard = isLostAnswer(failure);
      if (isUnheard) {
        unheard.current = quote;
        noteUnheard();
      }
      setCheck(isUnheard ? 'unconfirmed' : null);
      if (apiErrorInfo(failure).code === 'QUOTE_ALREADY_SUBMITTED') {
        showToast(ALREADY_SENT, 'info');
        return null;
      }
      if (!isUnheard) showRefusal(failure);
      return isInFront() ? null : wordsElsewhere(failure);
    },
  });

  // It has arrived late.
  if (check === 'unconfirmed' && request?.myQuote) {
    setCheck(null);
    noteQuoted();
  }

  return {
    isReady,
    isSending: sending.isBusy,
    check,
    error,
    clearError: () => setError(''),
    forget: sending.forget,
    send: () => {
      if (!isReady) return;
      if (form.fields.acceptsBudget && !hasBudgetStood()) return setError(BUDGET_CHANGED);
      setError('');
      setCheck(null);
      sending.press({
        fields: form.fields,
        quote: quoteOf(form.fields, form.budget, clientRequestId),
      });
    },
  };
}

export type QuoteSend = ReturnType<typeof useQuoteSend>;
