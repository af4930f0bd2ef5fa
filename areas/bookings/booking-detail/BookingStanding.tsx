import { StyleSheet, Text, View } from 'react-native';

import { BookingTimeline } from '@/areas/bookings/booking-detail/BookingTimeline';
import { statusTag, statusWords } from '@/areas/bookings/booking-detail/status-words';
import type { BookingPage } from '@/areas/bookings/booking-detail/useBookingPage';
import { LiveBox } from '@/components/LiveBox';
import { ObStatusTag } from '@/components/ObStatusTag';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { formatBookingRef } from '@/utils/manila-date';

/** Where the booking stands now. */
export function BookingStanding({ page }: { page: BookingPage }) {
  const { bookingId, booking, request } = page;
  const tag = statusTag(booking, request);
  const words = statusWords(page);
  return (
    <View style={styles.block}>
      <LiveBox style={styles.words}>
        <ObStatusTag
          accessibilityLabel={`Status: ${tag.label}`}
          label={tag.label}
          tone={tag.tone}
        />
        {words ? (
          <Text accessibilityRole="header" style={styles.sentence}>
            {words.sentence}
          </Text>
        ) : null}
        {words?.line ? <Text style={styles.line}>{words.line}</Text> : null}
      </LiveBox>
      <BookingTimeline
        bookingId={bookingId}
        completedAt={booking.completedAt}
        status={booking.status}
      />
      <Text selectable style={styles.reference}>
        {`Booking ${formatBookingRef(bookingId, booking.createdAt)}`}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: spacing.base },
  words: { gap: spacing.sm },
  sentence: { ...obType.titleLarge, color: obColors.ink },
  line: { ...obType.body, color: obColors.inkBody },
  reference: { ...obType.small, color: obColors.inkMuted },
});
