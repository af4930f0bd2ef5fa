import type { ImperativeRouter } from 'expo-router';

import { Routes } from '@/constants/routes';

const { ROLE_SELECT, REVIEW_PENDING } = Routes.PROVIDER_ONBOARDING;

/** Shows what became of an application that was sent, in place of its steps: Back leads out of it, not into them. */
export function openApplicationStatus(router: ImperativeRouter): void {
  router.dismissTo(ROLE_SELECT);
  router.replace(REVIEW_PENDING);
}
