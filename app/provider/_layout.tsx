import { Stack } from 'expo-router';

import { PushedRouteShell } from '@/components/PushedRouteShell';
import { RoleRouteGuard } from '@/components/RoleRouteGuard';
import { SignedInShellProvider } from '@/components/SignedInShellProvider';

export default function ProviderLayout() {
  return (
    <RoleRouteGuard allowedRoles={['provider']}>
      <SignedInShellProvider role="provider">
        <PushedRouteShell role="provider">
          <Stack screenOptions={{ headerShown: false, animation: 'slide_from_right' }} />
        </PushedRouteShell>
      </SignedInShellProvider>
    </RoleRouteGuard>
  );
}
