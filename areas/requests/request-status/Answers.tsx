import { StyleSheet, Text, View } from 'react-native';

import {
  answerStatusWords,
  REQUEST_ANSWERS_EMPTY,
  REQUEST_ANSWERS_TITLE,
  REQUEST_SEE_QUOTE,
  requestSeeQuoteSpoken,
} from '@/areas/job-state/customer-requests-copy';
import { MessageButton } from '@/areas/requests/request-status/MessageButton';
import type { Answer } from '@/areas/requests/request-status/people';
import { PersonCard } from '@/areas/requests/request-status/PersonCard';
import { Section } from '@/areas/requests/request-status/Section';
import type { Request } from '@/areas/requests/request-status/useRequest';
import { useRequestLinks } from '@/areas/requests/useRequestLinks';
import { Button } from '@/components/Button';
import { RetryLine } from '@/components/RetryLine';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

/** The quotes that came back. */
export function Answers({ request }: { request: Request }) {
  const { answers, bookingId, standing } = request;
  if (answers.length === 0 && !standing.isOpen) return null;
  return (
    <Section testID="request-detail-answers" title={REQUEST_ANSWERS_TITLE}>
      {answers.length === 0 ? (
        <NoAnswers request={request} />
      ) : (
        answers.map((answer) => (
          <AnswerCard key={answer.quote.id} answer={answer} bookingId={bookingId} />
        ))
      )}
    </Section>
  );
}

function NoAnswers({ request }: { request: Request }) {
  if (request.quotesState !== 'failed') {
    return (
      <Text style={styles.line}>
        {request.quotesState === 'loading' ? 'Loading quotes...' : REQUEST_ANSWERS_EMPTY}
      </Text>
    );
  }
  return (
    <RetryLine
      isBusy={request.areQuotesRead}
      onRetry={request.retryQuotes}
      spoken="Try loading quotes again"
      text="Couldn't load quotes."
    />
  );
}

function AnswerCard({ answer, bookingId }: { answer: Answer; bookingId: string }) {
  const links = useRequestLinks(bookingId);
  const { quote, name, live, canMessage } = answer;
  const hasProfile = (live || canMessage) && Boolean(quote.providerId);
  return (
    <PersonCard
      line={answerStatusWords(quote, live)}
      name={name}
      onOpen={hasProfile ? () => links.toProfile(quote.providerId, quote.id) : undefined}
      photoUrl={quote.provider?.photoUrl}
      testID={`request-detail-answer-${quote.id}`}
    >
      {live || canMessage ? (
        <View style={styles.actions}>
          {live ? (
            <Button
              accessibilityLabel={requestSeeQuoteSpoken(name)}
              appearance="original-blue"
              onPress={() => links.toQuote(quote.id)}
              size="sm"
              title={REQUEST_SEE_QUOTE}
              variant="secondary"
            />
          ) : null}
          {canMessage ? (
            <MessageButton name={name} onPress={() => links.toChat(quote.providerUserId)} />
          ) : null}
        </View>
      ) : null}
    </PersonCard>
  );
}

const styles = StyleSheet.create({
  line: { ...obType.body, color: obColors.inkBody, flexShrink: 1 },
  actions: { flexDirection: 'row', gap: spacing.sm },
});
