import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { PageWithActions } from '@/areas/bookings/PageWithActions';
import { FeedbackTipChoice } from '@/areas/bookings/job-done/FeedbackTipChoice';
import { shortNameOf } from '@/areas/bookings/job-done/job-done-rules';
import { ProviderBlock } from '@/areas/bookings/job-done/ProviderBlock';
import { useQuickReview } from '@/areas/bookings/job-done/useQuickReview';
import { Button } from '@/components/Button';
import { CheckCircle2 } from '@/components/icons';
import { ColumnInput } from '@/components/ColumnInput';
import { STAR_WORDS, StarInput } from '@/components/StarInput';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import type { Booking } from '@/services/bookings/booking.types';

type QuickReviewFormProps = { booking: Booking; onDone: () => void };

/** Right after the job was confirmed: a few words about it, and a tip. */
export function QuickReviewForm({ booking, onDone }: QuickReviewFormProps) {
  const router = useRouter();
  const review = useQuickReview(booking, onDone);
  const { rating, isSending, bounds } = review;
  const name = shortNameOf(booking);
  const addDetails = () =>
    router.replace({
      pathname: Routes.CUSTOMER.BOOKING_REVIEW,
      params: { bookingId: booking.id, ...(rating > 0 ? { rating: String(rating) } : {}) },
    });

  return (
    <PageWithActions
      actions={
        <View style={styles.actions} testID="completion-rating-actions">
          <Text style={styles.note}>Reviews are public.</Text>
          <Button
            appearance="original-blue"
            busyTitle="Sending review…"
            disabled={rating === 0}
            loading={isSending}
            onPress={review.submitReview}
            title="Send review"
          />
          <Button
            appearance="original-blue"
            disabled={isSending}
            onPress={onDone}
            title="Not now"
            variant="secondary"
          />
        </View>
      }
      label="Rate this job"
    >
      <View accessibilityLiveRegion="polite" accessible style={styles.badge}>
        <CheckCircle2 color={obColors.successInk} size={22} />
        <Text style={styles.confirmed}>Job confirmed.</Text>
      </View>
      <ProviderBlock booking={booking} />
      <View style={styles.stars}>
        <Text accessibilityRole="header" style={styles.question}>
          {name ? `How was ${name}?` : 'How was the job?'}
        </Text>
        <StarInput
          disabled={isSending}
          label="Overall rating"
          onChange={review.setRating}
          size={36}
          value={rating}
          wordShown
        />
        <Text style={styles.word}>{STAR_WORDS[rating] || ' '}</Text>
      </View>
      <View>
        <ColumnInput
          label="Comment (optional)"
          maxLength={1000}
          multiline
          numberOfLines={4}
          onChangeText={review.setComment}
          placeholder="What went well?"
          value={review.comment}
        />
        <Button
          appearance="original-blue"
          disabled={isSending}
          fullWidth={false}
          onPress={addDetails}
          size="sm"
          style={styles.details}
          title="Add details"
          variant="ghost"
        />
      </View>
      {bounds ? (
        <FeedbackTipChoice
          {...bounds}
          disabled={isSending}
          onChange={review.setTip}
          providerName={name}
          value={review.tip}
        />
      ) : null}
    </PageWithActions>
  );
}

const styles = StyleSheet.create({
  badge: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  confirmed: { ...obType.bodyStrong, color: obColors.successInk },
  stars: { gap: spacing.sm },
  question: { ...obType.titleLarge, color: obColors.ink },
  word: { ...obType.bodyStrong, color: obColors.ink },
  // Its words begin where the field begins, not its target.
  details: { marginLeft: -spacing.md },
  actions: { flex: 1, gap: spacing.md },
  note: { ...obType.meta, color: obColors.inkBody, textAlign: 'center' },
});
