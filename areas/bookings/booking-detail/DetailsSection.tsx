import { StyleSheet, Text } from 'react-native';

import { timeWords } from '@/areas/bookings/booking-detail/details-words';
import { DetailRow, Section } from '@/areas/bookings/booking-detail/Section';
import { JobMediaGallery } from '@/areas/media/JobMediaGallery';
import { Calendar, CheckCircle2, FileText, MapPin } from '@/components/icons';
import { obColors, obType } from '@/components/theme/original-blue';
import type { Booking } from '@/services/bookings/booking.types';
import type { TimeWindowTable } from '@/services/requests/time-windows';
import { addressLine } from '@/utils/address-line';
import { formatDateTime } from '@/utils/manila-date';

type DetailsSectionProps = { booking: Booking; requestTimeWindows: TimeWindowTable };

/** What is to be done, where and when. */
export function DetailsSection({ booking, requestTimeWindows }: DetailsSectionProps) {
  const address = addressLine(booking.address, booking.barangay, booking.city);
  const time = timeWords(booking, requestTimeWindows);
  const finishedAt = formatDateTime(booking.completedAt);
  return (
    <Section title="Details">
      {booking.description ? (
        <DetailRow icon={FileText}>
          <Text style={styles.text}>{booking.description}</Text>
        </DetailRow>
      ) : null}
      {booking.bookingType === 'quote_based' ? (
        <JobMediaGallery
          bookingId={booking.id}
          title="What you sent"
          voiceLabel="Your voice note"
        />
      ) : null}
      {address ? (
        <DetailRow accessibilityLabel={`Address: ${address}`} icon={MapPin}>
          <Text style={styles.text}>{address}</Text>
        </DetailRow>
      ) : null}
      <DetailRow icon={Calendar}>
        <Text style={styles.text}>{time.text}</Text>
        {time.below ? <Text style={styles.below}>{time.below}</Text> : null}
      </DetailRow>
      {finishedAt ? (
        <DetailRow accessibilityLabel={`Finished ${finishedAt}`} icon={CheckCircle2}>
          <Text style={styles.text}>{`Finished ${finishedAt}`}</Text>
        </DetailRow>
      ) : null}
    </Section>
  );
}

const styles = StyleSheet.create({
  text: { ...obType.body, color: obColors.ink },
  below: { ...obType.meta, color: obColors.inkBody },
});
