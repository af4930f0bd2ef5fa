import { Stack } from 'expo-router';

import { PushedRouteShell } from '@/components/PushedRouteShell';
import { RoleRouteGuard } from '@/components/RoleRouteGuard';
import { SignedInShellProvider } from '@/components/SignedInShellProvider';

export default function CustomerLayout() {
  return (
    <RoleRouteGuard allowedRoles={['customer']}>
      <SignedInShellProvider role="customer">
        <PushedRouteShell role="customer">
          <Stack screenOptions={{ headerShown: false, animation: 'slide_from_right' }}>
            <Stack.Screen name="address-picker" options={{ presentation: 'modal' }} />
          </Stack>
        </PushedRouteShell>
      </SignedInShellProvider>
    </RoleRouteGuard>
  );
}
