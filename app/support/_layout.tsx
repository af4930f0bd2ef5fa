import { RoleRouteGuard } from '@/areas/frames/RoleRouteGuard';
import { SignedInShellProvider, useActiveShellRole } from '@/areas/shell/SignedInShellProvider';
import { PushedRouteShell } from '@/areas/shell/tabs/PushedRouteShell';
import { BlueScreenHeader, SignedInHeaderContext } from '@/components/ScreenHeader';
import { ScreenStack } from '@/components/ScreenStack';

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
        <SignedInHeaderContext value={BlueScreenHeader}>{stack}</SignedInHeaderContext>
      )}
    </RoleRouteGuard>
  );
}
