import { StyleSheet, Text, View } from 'react-native';

import { providerIdentity } from '@/areas/job-state/customer-booking-copy';
import { NamedBox } from '@/components/NamedBox';
import { obColors, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import type { Booking } from '@/services/bookings/booking.types';
import { formatDate } from '@/utils/manila-date';

type AboutBookingProps = { booking: Booking | undefined; photoCount: number | undefined };

/** Beside the photos, where the window has room for it. */
export function AboutBooking({ booking, photoCount }: AboutBookingProps) {
  const { displayName } = providerIdentity(booking);
  const date = formatDate(booking?.scheduledAt);
  return (
    <NamedBox accessibilityLabel="About this booking" style={styles.column}>
      <Text style={styles.job}>{booking?.serviceName || booking?.categoryName || 'Booking'}</Text>
      {displayName ? <Text style={styles.line}>{displayName}</Text> : null}
      {date ? <Text style={styles.line}>{date}</Text> : null}
      <View style={styles.divider} />
      <Text style={styles.count}>{photoCount ?? '-'}</Text>
      <Text style={styles.line}>{photoCount === 1 ? 'photo' : 'photos'}</Text>
    </NamedBox>
  );
}

const styles = StyleSheet.create({
  column: { gap: spacing.xs, width: 280 },
  job: { ...obType.title, color: obColors.ink },
  line: { ...obType.meta, color: obColors.inkBody },
  divider: {
    backgroundColor: obColors.line,
    height: borderWidth.thin,
    marginVertical: spacing.md,
  },
  count: { ...obType.titleLarge, color: obColors.ink },
});
