import { useRouter } from 'expo-router';

import { EmptyState } from '@/components/EmptyState';
import { Routes } from '@/constants/routes';
import { safeBack } from '@/utils/safe-back';

/** In place of a programme that the service has switched off. */
export function NotAvailableState() {
  const router = useRouter();
  return (
    <EmptyState
      actionLabel="Go back"
      appearance="original-blue"
      onAction={() => safeBack(router, Routes.TABS.HOME)}
      title="Not available right now"
    />
  );
}
