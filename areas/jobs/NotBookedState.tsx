import { ErrorState } from '@/components/ErrorState';

/** For a page that begins with the booking, opened while there is none: from the chat about a request, say. */
export const NotBookedState = () => (
  <ErrorState
    appearance="original-blue"
    notice="closed"
    title="This is for jobs that are booked with you."
  />
);
