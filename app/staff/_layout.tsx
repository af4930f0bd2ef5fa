import { useSegments } from 'expo-router';

import { RoleRouteGuard } from '@/areas/frames/RoleRouteGuard';
import { ScreenStack } from '@/components/ScreenStack';

/** Team members' screens. Accepting an invitation is what makes a customer one, so customers may open that screen. */
export default function StaffLayout() {
  const isInvites = useSegments().at(-1) === 'invites';
  return (
    <RoleRouteGuard allowedRoles={isInvites ? ['provider_staff', 'customer'] : ['provider_staff']}>
      <ScreenStack />
    </RoleRouteGuard>
  );
}
