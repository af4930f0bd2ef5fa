import { Stack } from 'expo-router';

import { PushedRouteShell } from '@/components/PushedRouteShell';
import { RoleRouteGuard } from '@/components/RoleRouteGuard';
import { SignedInShellProvider, useActiveShellRole } from '@/components/SignedInShellProvider';

export default function SupportLayout() {
  const shellRole = useActiveShellRole();
  const stack = <Stack screenOptions={{ headerShown: false, animation: 'slide_from_right' }} />;
  return (
    <RoleRouteGuard allowedRoles={['customer', 'provider', 'provider_staff']}>
      {shellRole ? (
        <SignedInShellProvider role={shellRole}>
          <PushedRouteShell role={shellRole}>{stack}</PushedRouteShell>
        </SignedInShellProvider>
      ) : (
        stack
      )}
    </RoleRouteGuard>
  );
}
