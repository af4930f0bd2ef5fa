import { Stack } from 'expo-router';

import { obColors } from '@/theme/original-blue';

/** The stack of the screens on which a signed-in person changes how they sign in. */
export function AccountLayout() {
  return (
    <Stack
      screenOptions={{
        headerShown: false,
        animation: 'slide_from_right',
        contentStyle: { backgroundColor: obColors.surface },
      }}
    />
  );
}
