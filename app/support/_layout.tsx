import { RoleRouteGuard } from '@/areas/frames/RoleRouteGuard';
import { SignedInShellProvider } from '@/areas/shell/SignedInShellProvider';
import { PushedRouteShell } from '@/areas/shell/tabs/PushedRouteShell';
import { BlueScreenHeader, SignedInHeaderContext } from '@/components/ScreenHeader';
import { ScreenStack } from '@/components/ScreenStack';
import { useSideInUse } from '@/services/account/profile-switch.store';

export default function SupportLayout() {
  const side = useSideInUse();
  const stack = <ScreenStack />;
  return (
    <RoleRouteGuard allowedRoles={['customer', 'provider', 'provider_staff']}>
      {side ? (
        <SignedInShellProvider role={side}>
          <PushedRouteShell role={side}>{stack}</PushedRouteShell>
        </SignedInShellProvider>
      ) : (
        <SignedInHeaderContext value={BlueScreenHeader}>{stack}</SignedInHeaderContext>
      )}
    </RoleRouteGuard>
  );
}
