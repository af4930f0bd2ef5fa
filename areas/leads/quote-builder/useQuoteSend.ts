import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';

import { quoteOf } from '@/areas/leads/quote-builder/quote-fields';
import type { QuoteForm } from '@/areas/leads/quote-builder/useQuoteForm';
import { quotedRequestQuery, type QuoteRequest } from '@/areas/leads/quote-builder/useQuoteRequest';
import { useOneAtATime } from '@/hooks/useOneAtATime';
import { getErrorMessage } from '@/services/http/error-message';
import { isLostAnswer } from '@/services/http/lost-answer';
import { apiErrorInfo } from '@/services/media/media-errors';
import { quoteChanged } from '@/services/provider/provider-work.cache';
import { sendQuote } from '@/services/quotes/own-quote.service';
import type { ProviderJobRequest, SavedNotice } from '@/services/requests/job-request.types';
import { useAuthStore } from '@/services/session/auth.store';
import { showToast } from '@/services/toast.service';
import { uuidV4 } from '@/utils/uuid-v4';

/** The signed-in Service Provider, or null for anybody else. */
export function currentQuoteOwner({ isAuthenticated, user } = useAuthStore.getState()) {
  return isAuthenticated && user?.role === 'provider' ? user.id : null;
}

/** Sends the quote of the form once, and knows what to do with every answer. */
export function useQuoteSend(quoted: QuoteRequest, form: QuoteForm) {
  const { id, ownerId, request, gone, end, noteQuoted } = quoted;
  const queryClient = useQueryClient();
  const sending = useOneAtATime();
  /** The same for every try from this screen: the service tells a further try from a second quote by it. */
  const [clientRequestId] = useState(uuidV4);
  const [check, setCheck] = useState<'checking' | 'unconfirmed' | null>(null);
  const [error, setError] = useState('');
  /** Fires when the screen closes: what comes later is for nobody. */
  const marker = useRef<AbortController>(null);
  useEffect(() => () => marker.current?.abort(), []);

  const isReady = request !== undefined && gone === null && form.missing.length === 0;

  function showSaved(saved: ProviderJobRequest) {
    const { queryKey } = quotedRequestQuery(id, ownerId);
    void queryClient.cancelQueries({ queryKey, exact: true });
    queryClient.setQueryData(queryKey, saved);
    void quoteChanged(queryClient, id, { isRequestRead: true });
  }

  function announce(notice: SavedNotice | undefined) {
    if (notice?.replayed) return;
    if (notice?.contactNotice) showToast(notice.contactNotice, 'info');
    else showToast('Quote sent. The customer has been told.', 'success');
  }

  /** Puts a refusal where it can be mended. */
  function showRefusal(failure: unknown) {
    switch (apiErrorInfo(failure).code) {
      case 'REQUEST_TAKEN':
        end('taken');
        break;
      case 'REQUEST_CLOSED':
        end('ended');
        break;
      case 'QUOTE_ALREADY_SUBMITTED':
        showToast('You already sent a quote for this request.', 'info');
        void quoteChanged(queryClient, id);
        break;
      case 'ACCEPT_BUDGET_UNAVAILABLE':
        form.change({ acceptsBudget: false });
        setError(
          'This customer has not set a budget you can accept. Enter your own price instead.',
        );
        break;
      case 'ACCEPT_BUDGET_PRICE_MISMATCH':
        setError("The customer's budget changed. Check it below and send again.");
        quoted.retry();
        break;
      case 'QUOTE_SLOT_INVALID':
        setError('That time is too soon now. Choose a later window or another date.');
        break;
      default:
        setError(
          getErrorMessage(
            failure,
            'Could not send your quote. Check your connection and try again.',
          ),
        );
    }
  }

  async function send() {
    const { signal } = (marker.current = new AbortController());
    setError('');
    setCheck(null);
    try {
      const quote = quoteOf(form.fields, form.budget, clientRequestId);
      const onCheck = () => setCheck('checking');
      const sent = await sendQuote(id, quote, { signal, onCheck });
      if (currentQuoteOwner() !== ownerId) return;
      if (sent.request) showSaved(sent.request);
      else void quoteChanged(queryClient, id);
      if (signal.aborted) return;
      setCheck(null);
      noteQuoted();
      if (!sent.request) announce(sent.notice);
    } catch (failure) {
      if (currentQuoteOwner() !== ownerId) return;
      if (signal.aborted) {
        // Nobody has asked the service, and it may have the quote.
        void quoteChanged(queryClient, id);
        return;
      }
      setCheck(isLostAnswer(failure) ? 'unconfirmed' : null);
      if (!isLostAnswer(failure)) showRefusal(failure);
    }
  }

  return {
    isReady,
    isSending: sending.isBusy,
    check,
    error,
    clearError: () => setError(''),
    send: () => {
      if (isReady) void sending.run(send);
    },
  };
}

export type QuoteSend = ReturnType<typeof useQuoteSend>;
