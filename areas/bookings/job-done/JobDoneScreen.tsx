import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { BookingFailed, NoBooking } from '@/areas/bookings/BookingFailed';
import { isAnswerDue } from '@/areas/bookings/is-answer-due';
import { ConfirmationResult } from '@/areas/bookings/job-done/ConfirmationResult';
import { DecisionView } from '@/areas/bookings/job-done/DecisionView';
import { notConfirmableLine } from '@/areas/bookings/job-done/job-done-rules';
import { QuickReviewForm } from '@/areas/bookings/job-done/QuickReviewForm';
import { useConfirmJob } from '@/areas/bookings/job-done/useConfirmJob';
import { Button } from '@/components/Button';
import { LoadingBlock } from '@/components/LoadingBlock';
import { Screen } from '@/components/Screen';
import { Skeleton } from '@/components/Skeleton';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { customerBookingRoute, Routes } from '@/constants/routes';
import { useGoOn } from '@/hooks/useGoOn';
import { bookingQuery } from '@/services/bookings/booking.cache';
import { isGoneError } from '@/services/http/error-message';
import { useSignedInId } from '@/services/session/signed-in-account';
import { routeParamValue } from '@/utils/route-params';

/** Where a customer confirms that a job is done, or reports a problem with it. */
export default function JobDoneScreen() {
  const id = routeParamValue(useLocalSearchParams().bookingId);
  const ownerId = useSignedInId();
  if (id) return <JobDoneBooking key={`${id} ${ownerId}`} id={id} ownerId={ownerId} />;
  return (
    <Screen fallback={Routes.TABS.BOOKINGS} title="Job done?">
      <NoBooking title="Booking not found" />
    </Screen>
  );
}

function JobDoneBooking({ id, ownerId }: { id: string; ownerId: string | null }) {
  const { goOn } = useGoOn();
  const read = useQuery(bookingQuery(id));
  const { data: booking } = read;
  const confirmation = useConfirmJob(booking, ownerId);
  const { check, isConfirmed } = confirmation;
  const bookingPage = customerBookingRoute(id);
  const openBooking = () => goOn(bookingPage);

  const content = () => {
    if (check) {
      return (
        <ConfirmationResult
          check={check}
          isConfirming={confirmation.isConfirming}
          onCheckAgain={confirmation.checkAgain}
          onConfirm={confirmation.confirm}
          onOpenBooking={openBooking}
        />
      );
    }
    // What is being written stays, whatever a later read of the booking says.
    if (isConfirmed && booking) return <QuickReviewForm booking={booking} onDone={openBooking} />;
    const line = booking && notConfirmableLine(booking.status);
    if (line !== null && isAnswerDue(read)) return <Loading />;
    if (!booking || isGoneError(read.error) || (line && read.isError)) {
      return <BookingFailed onRetry={() => void read.refetch()} />;
    }
    return line ? (
      <View style={styles.message}>
        <Text style={styles.line}>{line}</Text>
        <Button appearance="original-blue" onPress={openBooking} title="Open booking" />
      </View>
    ) : (
      <DecisionView
        booking={booking}
        isConfirming={confirmation.isConfirming}
        onConfirm={confirmation.confirm}
        receivedAt={read.dataUpdatedAt}
      />
    );
  };

  return (
    <Screen fallback={bookingPage} title={isConfirmed && !check ? 'Rate this job' : 'Job done?'}>
      {content()}
    </Screen>
  );
}

const Loading = () => (
  <LoadingBlock name="Loading booking" style={styles.loading}>
    <Skeleton borderRadius={28} height={56} width={56} />
    <Skeleton height={24} width="70%" />
    <Skeleton height={16} width="50%" />
  </LoadingBlock>
);

const styles = StyleSheet.create({
  message: {
    alignSelf: 'center',
    flex: 1,
    gap: spacing.lg,
    justifyContent: 'center',
    maxWidth: 640,
    padding: spacing.lg,
    width: '100%',
  },
  line: { ...obType.title, color: obColors.ink, textAlign: 'center' },
  loading: { gap: spacing.md, padding: spacing.lg },
});
