import { type Href, useFocusEffect, useRouter } from 'expo-router';
import { useCallback } from 'react';

import { openApplicationStatus } from '@/areas/onboarding/open-application-status';

/** Leads elsewhere, and back down where that screen lies below: it must not lie there twice. */
export function ReturnTo({ href }: { href: Href }) {
  const router = useRouter();
  useFocusEffect(useCallback(() => router.dismissTo(href), [router, href]));
  return null;
}

export function ShowApplicationStatus() {
  const router = useRouter();
  useFocusEffect(useCallback(() => openApplicationStatus(router), [router]));
  return null;
}
