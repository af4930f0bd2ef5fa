import { useRouter } from 'expo-router';

import { ErrorState } from '@/components/ErrorState';
import { buildRoute, Routes } from '@/constants/routes';

/**
 * For a page that begins with the booking, opened while there is none: from the chat about a request, say. How that stands,
 * and what can still be added to the quote, its own page tells.
 */
export function NotBookedState({ id }: { id: string }) {
  const router = useRouter();
  return (
    <ErrorState
      actionAccessibilityLabel="Open the request"
      actionLabel="Open the request"
      appearance="original-blue"
      notice="closed"
      onRetry={() => router.push(buildRoute(Routes.PROVIDER.JOB_QUOTE, { id }))}
      title="This is for jobs that are booked with you."
    />
  );
}
