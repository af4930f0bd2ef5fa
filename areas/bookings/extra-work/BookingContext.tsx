import type { UseQueryResult } from '@tanstack/react-query';
import { StyleSheet, Text } from 'react-native';

import { visitTimeText } from '@/areas/job-state/customer-booking-copy';
import { NamedBox } from '@/components/NamedBox';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { useResponsive } from '@/hooks/useResponsive';
import type { Booking } from '@/services/bookings/booking.types';
import { formatBookingRef } from '@/utils/manila-date';

const serviceOf = (booking: Booking | undefined) => booking?.serviceName || booking?.categoryName;

const referenceOf = (booking: Booking | undefined) =>
  booking?.createdAt ? `Booking ${formatBookingRef(booking.id, booking.createdAt)}` : null;

/** "Aircon repair · Booking DV-2026-9F3A" */
export const contextLine = (booking: Booking | undefined): string =>
  [serviceOf(booking), referenceOf(booking)].filter(Boolean).join(' · ');

/** The job that the extra work belongs to. A window wider than a phone has room for more of it. */
export function BookingContext({ booking: read }: { booking: UseQueryResult<Booking> }) {
  const { isPhone } = useResponsive();
  const { data: booking } = read;
  const [service, reference] = [serviceOf(booking), referenceOf(booking)];
  if (isPhone && !service && !reference) return null;
  const visit = booking?.providerId && visitTimeText(booking.scheduledAt, booking.scheduledWindow);
  const more = [
    booking?.providerName && `Service Provider: ${booking.providerName}`,
    booking?.description && `Scope: ${booking.description}`,
    visit && `Scheduled: ${visit}`,
    'Approve only work you understand.',
    read.isError && 'Could not load the booking details.',
  ];
  return (
    <NamedBox
      accessibilityLabel="Change order booking context"
      style={[styles.box, !isPhone && styles.rail]}
    >
      <Text style={styles.label}>Original work</Text>
      {service || !isPhone ? (
        <Text style={styles.service}>{service || 'Service booking'}</Text>
      ) : null}
      {reference ? <Text style={styles.line}>{reference}</Text> : null}
      {isPhone
        ? null
        : more.filter(Boolean).map((line) => (
            <Text key={String(line)} style={styles.line}>
              {line}
            </Text>
          ))}
    </NamedBox>
  );
}

const styles = StyleSheet.create({
  box: { ...obBox.soft, gap: spacing.xs },
  rail: { width: 238 },
  label: { ...obType.small, color: obColors.inkBody },
  service: { ...obType.bodyStrong, color: obColors.ink },
  line: { ...obType.meta, color: obColors.inkBody },
});
