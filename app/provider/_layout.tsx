import { PushedRouteShell } from '@/components/PushedRouteShell';
import { RoleRouteGuard } from '@/components/RoleRouteGuard';
import { ScreenStack } from '@/components/ScreenStack';
import { SignedInShellProvider } from '@/components/SignedInShellProvider';

export default function ProviderLayout() {
  return (
    <RoleRouteGuard allowedRoles={['provider']}>
      <SignedInShellProvider role="provider">
        <PushedRouteShell role="provider">
          <ScreenStack />
        </PushedRouteShell>
      </SignedInShellProvider>
    </RoleRouteGuard>
  );
}
