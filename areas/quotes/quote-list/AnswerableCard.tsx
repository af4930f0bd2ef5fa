import { useRouter } from 'expo-router';

import { QuoteCard } from '@/areas/quotes/quote-list/QuoteCard';
import { type Answering, termsOf } from '@/areas/quotes/quote-list/useAnswering';
import type { Quotes } from '@/areas/quotes/quote-list/useQuotes';
import { QUOTE_CHANGED } from '@/areas/quotes/quote-changed';
import { usePreferredTime } from '@/areas/quotes/usePreferredTime';
import { useRequestLinks } from '@/areas/requests/useRequestLinks';
import { Routes } from '@/constants/routes';
import { useStandingTerms } from '@/hooks/useStandingTerms';
import { canMessageAbout, isQuoteLive } from '@/services/quotes/quote-state';
import type { Quote } from '@/services/quotes/quote.types';
import { showToast } from '@/services/toast.service';

type AnswerableCardProps = {
  quote: Quote;
  quotes: Quotes;
  answering: Answering;
  detailsOpen: boolean;
  reassurance?: string | null;
};

/** A quote's card with everything that the customer can do about it. */
export function AnswerableCard({
  quote,
  quotes: { bookingId, balance, config, now },
  answering,
  ...card
}: AnswerableCardProps) {
  const router = useRouter();
  const links = useRequestLinks(bookingId);
  const preferredTime = usePreferredTime(bookingId);
  const haveTermsStood = useStandingTerms(termsOf(quote));
  const { id, providerId, providerUserId } = quote;
  const canWrite = canMessageAbout(quote, isQuoteLive(quote, now), config.requestThreadsEnabled);
  return (
    <QuoteCard
      {...card}
      busy={answering.isBusy}
      nowMs={now}
      onAccept={() =>
        router.push({
          pathname: Routes.CUSTOMER.BOOKING_CONFIRM_QUOTE,
          params: { bookingId, quoteId: id },
        })
      }
      onCounterOffer={() => answering.openCounterOffer(quote)}
      onDecline={() => {
        // The sheet will cover the price.
        if (haveTermsStood()) answering.openDecline(quote);
        else showToast(QUOTE_CHANGED, 'warning');
      }}
      onMessage={canWrite ? () => links.toChat(providerUserId) : undefined}
      onProfile={providerId ? () => links.toProfile(providerId, id) : undefined}
      preferredTime={preferredTime}
      quote={quote}
      walletBalance={balance}
      windowTable={config.requestTimeWindows}
    />
  );
}
