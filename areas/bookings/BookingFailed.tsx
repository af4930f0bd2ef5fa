import { ErrorState } from '@/components/ErrorState';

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
