import { useRouter } from 'expo-router';

import { QuoteCard } from '@/areas/quotes/quote-list/QuoteCard';
import type { Answering } from '@/areas/quotes/quote-list/useAnswering';
import type { Quotes } from '@/areas/quotes/quote-list/useQuotes';
import { usePreferredTime } from '@/areas/quotes/usePreferredTime';
import { useRequestLinks } from '@/areas/requests/useRequestLinks';
import { Routes } from '@/constants/routes';
import { canMessageAbout, isQuoteLive } from '@/services/quotes/quote-state';
import type { Quote } from '@/services/quotes/quote.types';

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
      onDecline={() => answering.openDecline(quote)}
      onMessage={canWrite ? () => links.toChat(providerUserId) : undefined}
      onProfile={providerId ? () => links.toProfile(providerId, id) : undefined}
      preferredTime={preferredTime}
      quote={quote}
      walletBalance={balance}
      windowTable={config.requestTimeWindows}
    />
  );
}
