import { RoleRouteGuard } from '@/components/RoleRouteGuard';
import { ScreenStack } from '@/components/ScreenStack';
import { Routes } from '@/constants/routes';

export default function ProviderOnboardingLayout() {
  return (
    <RoleRouteGuard
      allowedRoles={['customer']}
      signInHref={`${Routes.AUTH.LOGIN}?as=service-provider`}
    >
      <ScreenStack />
    </RoleRouteGuard>
  );
}
