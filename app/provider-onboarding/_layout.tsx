import { RoleRouteGuard } from '@/areas/frames/RoleRouteGuard';
import { ScreenStack } from '@/components/ScreenStack';
import { PROVIDER_LOGIN } from '@/constants/routes';

export default function ProviderOnboardingLayout() {
  return (
    <RoleRouteGuard allowedRoles={['customer']} signInHref={PROVIDER_LOGIN}>
      <ScreenStack />
    </RoleRouteGuard>
  );
}
