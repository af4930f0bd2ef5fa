import type { ComponentProps } from 'react';

import { ErrorState } from '@/components/ErrorState';

type BackToBookingProps = Pick<
  ComponentProps<typeof ErrorState>,
  'title' | 'message' | 'notice'
> & { onPress: () => void };

/** In place of a form that the booking has no use for now. */
export const BackToBooking = ({ onPress, ...words }: BackToBookingProps) => (
  <ErrorState
    {...words}
    actionAccessibilityLabel="Back to booking"
    actionLabel="Back to booking"
    appearance="original-blue"
    onRetry={onPress}
  />
);
