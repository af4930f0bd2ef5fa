import { Stack } from 'expo-router';

import { RoleRouteGuard } from '@/components/RoleRouteGuard';
import { Routes } from '@/constants/routes';

export default function ProviderOnboardingLayout() {
  return (
    <RoleRouteGuard
      allowedRoles={['customer']}
      signInHref={`${Routes.AUTH.LOGIN}?as=service-provider`}
    >
      <Stack screenOptions={{ headerShown: false, animation: 'slide_from_right' }} />
    </RoleRouteGuard>
  );
}
