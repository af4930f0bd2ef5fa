import { Stack } from 'expo-router';

import { PushedRouteShell } from '@/components/PushedRouteShell';
import { RoleRouteGuard } from '@/components/RoleRouteGuard';
import { ScreenStack } from '@/components/ScreenStack';
import { SignedInShellProvider } from '@/components/SignedInShellProvider';

export default function CustomerLayout() {
  return (
    <RoleRouteGuard allowedRoles={['customer']}>
      <SignedInShellProvider role="customer">
        <PushedRouteShell role="customer">
          <ScreenStack>
            <Stack.Screen name="address-picker" options={{ presentation: 'modal' }} />
          </ScreenStack>
        </PushedRouteShell>
      </SignedInShellProvider>
    </RoleRouteGuard>
  );
}
