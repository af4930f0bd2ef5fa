import { useRouter } from 'expo-router';

import { ErrorState } from '@/components/ErrorState';
import { Routes } from '@/constants/routes';

export const BOOKING_FAILED = "Couldn't load this booking";
export const TRY_BOOKING_AGAIN = 'Try loading this booking again';

/** In place of a booking that couldn't be read. */
export const BookingFailed = ({ onRetry }: { onRetry: () => void }) => (
  <ErrorState
    actionAccessibilityLabel={TRY_BOOKING_AGAIN}
    appearance="original-blue"
    onRetry={onRetry}
    title={BOOKING_FAILED}
  />
);

type NoBookingProps = { title?: string; message?: string };

/** In place of a booking that the service doesn't have, or that the link doesn't name. */
export function NoBooking({ title = "This booking isn't here", message }: NoBookingProps) {
  const router = useRouter();
  return (
    <ErrorState
      actionAccessibilityLabel="View bookings"
      actionLabel="View bookings"
      appearance="original-blue"
      message={message}
      onRetry={() => router.replace(Routes.TABS.BOOKINGS)}
      title={title}
    />
  );
}
