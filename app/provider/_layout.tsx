import { Stack } from 'expo-router';

import { RoleRouteGuard } from '@/areas/frames/RoleRouteGuard';
import { SignedInShellProvider } from '@/areas/shell/SignedInShellProvider';
import { PushedRouteShell } from '@/areas/shell/tabs/PushedRouteShell';
import { ScreenStack } from '@/components/ScreenStack';

export default function ProviderLayout() {
  return (
    <RoleRouteGuard allowedRoles={['provider']}>
      <SignedInShellProvider role="provider">
        <PushedRouteShell role="provider">
          <ScreenStack>
            <Stack.Screen name="job/[id]" />
            <Stack.Screen name="clients/[id]" />
            <Stack.Screen name="job/active" />
            <Stack.Screen name="schedule" />
            <Stack.Screen name="services" />
            <Stack.Screen name="notifications" />
            <Stack.Screen name="notification-settings" />
            <Stack.Screen name="disputes" />
            <Stack.Screen name="dispute/[id]" />
            <Stack.Screen name="withdraw" />
            <Stack.Screen name="chat/[id]" />
            <Stack.Screen name="payouts" />
            <Stack.Screen name="reviews" />
            <Stack.Screen name="settings" />
            <Stack.Screen name="job/[id]/quote" />
            <Stack.Screen name="job/[id]/change-order" />
            <Stack.Screen name="job/[id]/checklist" />
            <Stack.Screen name="job/[id]/photos" />
            <Stack.Screen name="job/[id]/receipt" />
            <Stack.Screen name="account-management" />
            <Stack.Screen name="readiness" />
          </ScreenStack>
        </PushedRouteShell>
      </SignedInShellProvider>
    </RoleRouteGuard>
  );
}
