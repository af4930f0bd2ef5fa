import { Stack } from 'expo-router';

import { useLeaveNothingBehind } from '@/areas/sign-in/useLeaveNothingBehind';
import { ScreenStack } from '@/components/ScreenStack';

const SCREENS = [
  'login',
  'register',
  'otp-verify',
  'email-verify',
  'create-account',
  'name',
  'tester',
  'social-done',
  'link-existing',
  'cant-get-in',
  'prove',
  'prove-code',
  'new-password',
];

/** The stack of the sign-in screens, with sign-in itself as the first. */
export function AuthLayout() {
  useLeaveNothingBehind();
  return (
    <ScreenStack>
      {SCREENS.map((name) => (
        <Stack.Screen key={name} name={name} />
      ))}
    </ScreenStack>
  );
}
