import { Redirect } from 'expo-router';

import { Routes } from '@/constants/routes';

/** An old address that people may still have: the start screen decides. */
export default function OnboardingScreen() {
  return <Redirect href={Routes.ROOT} />;
}
