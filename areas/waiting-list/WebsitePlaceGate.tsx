import type { ReactNode } from 'react';

import type { useWebsiteWaitlistPlace } from '@/areas/waiting-list/useWebsiteWaitlistPlace';
import { Button } from '@/components/Button';
import { StatusLine } from '@/components/StatusLine';

type WebsitePlaceGateProps = {
  place: ReturnType<typeof useWebsiteWaitlistPlace>;
  children: ReactNode;
};

/** Keeps the form back until the place that it starts with is known. */
export function WebsitePlaceGate({ place, children }: WebsitePlaceGateProps) {
  if (place.loading) return <StatusLine>Checking your area…</StatusLine>;
  if (place.failed)
    return <Button appearance="original-blue" title="Try again" onPress={place.retry} />;
  return children;
}
