import { useQuery } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { StyleSheet, Text } from 'react-native';

import { finishedJobHelp } from '@/areas/bookings/finished-job-help';
import { PageWithActions } from '@/areas/bookings/PageWithActions';
import { problemWindowNotice, shortNameOf } from '@/areas/bookings/job-done/job-done-rules';
import { ProviderBlock } from '@/areas/bookings/job-done/ProviderBlock';
import { WorkRecord } from '@/areas/bookings/WorkRecordRows';
import { autoConfirmLine } from '@/areas/job-state/customer-booking-copy';
import { useBookingDeadlines } from '@/areas/job-state/useBookingDeadlines';
import { Button } from '@/components/Button';
import { ImageIcon } from '@/components/icons';
import { LinkRow } from '@/components/LinkRow';
import { ObStatusTag } from '@/components/ObStatusTag';
import { obColors, obType } from '@/components/theme/original-blue';
import { Routes } from '@/constants/routes';
import { useSteadyRead } from '@/hooks/useSteadyRead';
import { proofSummaryQuery } from '@/services/bookings/booking.cache';
import type { Booking } from '@/services/bookings/booking.types';

type DecisionViewProps = {
  booking: Booking;
  /** When the booking was read, by the phone's clock. */
  receivedAt: number;
  isConfirming: boolean;
  onConfirm: () => void;
};

/** What was done, and the question whether it is done. */
export function DecisionView({ booking, receivedAt, isConfirming, onConfirm }: DecisionViewProps) {
  const router = useRouter();
  const { id: bookingId, autoConfirmAt } = booking;
  const record = useSteadyRead(useQuery(proofSummaryQuery(bookingId)));
  const { nowMs, isPastDeadline, checkDeadline } = useBookingDeadlines(
    booking,
    receivedAt,
    autoConfirmAt,
  );
  const confirmsItself = autoConfirmLine(autoConfirmAt, nowMs);
  const photoCount = record.data?.photos.length ?? 0;
  const reportProblem = () => {
    if (isPastDeadline || checkDeadline()) router.push(finishedJobHelp(bookingId));
    else router.push({ pathname: Routes.CUSTOMER.BOOKING_DISPUTE, params: { bookingId } });
  };

  return (
    <PageWithActions
      actions={
        <>
          <Button
            appearance="original-blue"
            loading={isConfirming}
            onPress={onConfirm}
            title="Confirm job"
          />
          <Button
            appearance="original-blue"
            disabled={isConfirming}
            onPress={reportProblem}
            title={isPastDeadline ? 'Get help' : 'Report a problem'}
            variant="secondary"
          />
        </>
      }
      label="Job done"
    >
      <Text accessibilityRole="header" style={styles.title}>
        {`${shortNameOf(booking) ?? 'Your Service Provider'} marked the job done.`}
      </Text>
      {confirmsItself ? <ObStatusTag label={confirmsItself} tone="oat" /> : null}
      <Text style={styles.notice} testID="complete-dispute-window-notice">
        {problemWindowNotice(booking)}
      </Text>
      <ProviderBlock booking={booking} />
      <WorkRecord read={record} />
      {photoCount > 0 ? (
        <LinkRow
          icon={ImageIcon}
          separator={false}
          title="Photos"
          to={{ pathname: Routes.CUSTOMER.BOOKING_PHOTOS, params: { bookingId } }}
          value={String(photoCount)}
        />
      ) : null}
    </PageWithActions>
  );
}

const styles = StyleSheet.create({
  title: { ...obType.titleLarge, color: obColors.ink },
  notice: { ...obType.body, color: obColors.inkBody },
});
