import { PushedRouteShell } from '@/components/PushedRouteShell';
import { RoleRouteGuard } from '@/components/RoleRouteGuard';
import { ScreenStack } from '@/components/ScreenStack';
import { SignedInShellProvider, useActiveShellRole } from '@/components/SignedInShellProvider';

export default function SupportLayout() {
  const shellRole = useActiveShellRole();
  const stack = <ScreenStack />;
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
