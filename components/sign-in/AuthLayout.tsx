import { Stack } from 'expo-router';

import { colors } from '@/theme/tokens';

/** The stack of the sign-in screens. Each draws its own heading and way back. */
export function AuthLayout() {
  return (
    <Stack
      screenOptions={{
        headerShown: false,
        animation: 'slide_from_right',
        contentStyle: { backgroundColor: colors.surface },
      }}
    />
  );
}
