import { Stack } from 'expo-router';

import { RoleRouteGuard } from '@/areas/frames/RoleRouteGuard';
import { ApplicationScreen } from '@/areas/onboarding/ApplicationScreen';
import { useApplicationBelow } from '@/areas/onboarding/one-application';
import { ScreenStack } from '@/components/ScreenStack';
import { PROVIDER_LOGIN } from '@/constants/routes';

export default function ProviderOnboardingLayout() {
  useApplicationBelow();
  return (
    <RoleRouteGuard allowedRoles={['customer']} isForAccount signInHref={PROVIDER_LOGIN}>
      <ScreenStack
        screenLayout={({ route, children }) => (
          <ApplicationScreen routeName={route.name}>{children}</ApplicationScreen>
        )}
      >
        <Stack.Screen name="role-select" />
        <Stack.Screen name="categories" />
        <Stack.Screen name="service-area" />
        <Stack.Screen name="vetting" />
        <Stack.Screen name="documents" />
        <Stack.Screen name="selfie" />
        <Stack.Screen name="terms" />
        <Stack.Screen name="review-pending" />
        <Stack.Screen name="background-check-status" />
      </ScreenStack>
    </RoleRouteGuard>
  );
}
