import type { UseQueryResult } from '@tanstack/react-query';
import { StyleSheet, Text, View } from 'react-native';

import { Line, Section } from '@/areas/catalogue/provider-profile/Section';
import { LoadingBlock } from '@/components/LoadingBlock';
import { RatingStar } from '@/components/RatingStar';
import { RetryLine } from '@/components/RetryLine';
import { obBox, obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type {
  ProviderReviewsPage,
  Review as PublishedReview,
  ReviewAggregate,
} from '@/services/bookings/reviews.service';
import {
  customerRatingLabel,
  type CustomerRatingState,
} from '@/services/catalogue/customer-rating';
import { counted } from '@/utils/duration-format';
import { formatDate } from '@/utils/manila-date';
import { ratingText } from '@/utils/rating';

const ASPECTS = [
  ['Quality', 'quality'],
  ['Punctuality', 'punctuality'],
  ['Professionalism', 'professionalism'],
  ['Communication', 'communication'],
  ['Value', 'value'],
] as const;

type ReviewsProps = {
  read: UseQueryResult<ProviderReviewsPage>;
  rating: CustomerRatingState;
  count: number;
  /** Who answers the reviews. */
  providerName: string;
};

export function Reviews({ read, rating, count, providerName }: ReviewsProps) {
  const reviews = read.data?.reviews ?? [];
  const aggregate = read.data?.aggregate;
  const isEmpty = reviews.length === 0;
  return (
    <Section note={count > 0 ? counted(count, 'review') : undefined} title="Reviews">
      {read.isPending ? <LoadingBlock cards={1} name="Loading reviews" /> : null}
      {read.isError && isEmpty ? (
        <RetryLine
          isBusy={read.isFetching}
          label="Retry"
          onRetry={() => void read.refetch()}
          spoken="Retry loading reviews"
          text="Couldn't load reviews"
          way="button"
        />
      ) : null}
      {rating.kind === 'rated' && aggregate ? (
        <Summary aggregate={aggregate} rating={rating} />
      ) : null}
      {reviews.map((review) => (
        <Review key={review.id} providerName={providerName} review={review} />
      ))}
      {read.isSuccess && isEmpty && count === 0 ? <Line>No reviews yet</Line> : null}
    </Section>
  );
}

type SummaryProps = {
  rating: Extract<CustomerRatingState, { kind: 'rated' }>;
  aggregate: ReviewAggregate;
};

function Summary({ rating, aggregate }: SummaryProps) {
  return (
    <View style={styles.summary}>
      <View accessibilityLabel={customerRatingLabel(rating)} accessible style={styles.overall}>
        <Text style={styles.average}>{ratingText(rating.average)}</Text>
        <Text style={styles.detail}>out of 5</Text>
      </View>
      <View style={styles.bars}>
        {ASPECTS.map(([label, aspect]) => (
          <RatingBar key={aspect} label={label} value={aggregate[aspect]} />
        ))}
      </View>
    </View>
  );
}

function RatingBar({ label, value }: { label: string; value?: number | null }) {
  if (typeof value !== 'number' || !Number.isFinite(value) || value <= 0) return null;
  return (
    <View
      accessibilityLabel={`${label} ${ratingText(value)} out of 5`}
      accessible
      style={styles.bar}
    >
      <View style={styles.barWords}>
        <Text style={styles.detail}>{label}</Text>
        <Text style={styles.barValue}>{ratingText(value)}</Text>
      </View>
      <View style={styles.track}>
        <View style={[styles.fill, { width: `${Math.min(100, (value / 5) * 100)}%` }]} />
      </View>
    </View>
  );
}

function Review({ review, providerName }: { review: PublishedReview; providerName: string }) {
  const { rating, createdAt, comment, providerResponse } = review;
  return (
    <View style={styles.review}>
      <View style={styles.reviewHead}>
        <StarDisplay rating={rating} />
        <Text style={styles.detail}>{formatDate(createdAt)}</Text>
      </View>
      {comment ? <Text style={styles.comment}>{comment}</Text> : null}
      {providerResponse ? (
        <View style={styles.reply}>
          <Text
            style={styles.replyFrom}
          >{`Reply from ${providerName || 'the Service Provider'}`}</Text>
          <Text style={styles.detail}>{providerResponse}</Text>
        </View>
      ) : null}
    </View>
  );
}

function StarDisplay({ rating }: { rating: number }) {
  const text = ratingText(rating);
  return (
    <View accessibilityLabel={`Rated ${text} out of 5`} accessible style={styles.stars}>
      <RatingStar size={16} />
      <Text style={styles.starText}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  summary: {
    ...obBox.card,
    alignItems: 'center',
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: spacing.lg,
  },
  overall: { alignItems: 'center' },
  average: { ...obType.headline, color: obColors.ink },
  detail: { ...obType.meta, color: obColors.inkBody },
  bars: { flexBasis: 180, flexGrow: 1, gap: spacing.sm },
  bar: { gap: 2 },
  barWords: { flexDirection: 'row', gap: spacing.sm, justifyContent: 'space-between' },
  barValue: { ...obType.metaStrong, color: obColors.ink },
  track: {
    backgroundColor: obColors.line,
    borderRadius: obRadius.round,
    height: 6,
    overflow: 'hidden',
  },
  fill: { backgroundColor: obColors.action, borderRadius: obRadius.round, height: 6 },
  review: { gap: spacing.xs, paddingVertical: spacing.xs },
  reviewHead: { alignItems: 'center', flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md },
  stars: { alignItems: 'center', flexDirection: 'row', gap: spacing.xs },
  starText: { ...obType.label, color: obColors.star },
  comment: { ...obType.body, color: obColors.ink },
  reply: {
    backgroundColor: obColors.card,
    borderRadius: obRadius.field,
    gap: 2,
    marginTop: spacing.xs,
    padding: spacing.md,
  },
  replyFrom: { ...obType.metaStrong, color: obColors.ink },
});
