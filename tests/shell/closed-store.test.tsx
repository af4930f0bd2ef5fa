import { renderHook, screen, waitFor } from '@testing-library/react-native';

import { useBoot } from '@/areas/shell/root-layout/useBoot';
import { AuthEntry } from '@/areas/sign-in/entry/AuthEntry';
import { signInErrorMessage } from '@/areas/sign-in/sign-in-copy';
import { storage } from '@/services/http/api-client.service';
import { useAuthStore } from '@/services/session/auth.store';
import { sentReports } from '@/tests/fakes/crash-reports';
import { answerHttpWith } from '@/tests/fakes/http';
import { lockKeychain } from '@/tests/fakes/keychain';
import { setAppState } from '@/tests/support/app-state';
import { router } from '@/tests/support/fake-router';
import { renderApp } from '@/tests/support/render';

const SHUT = "Your phone can't open its secure storage now. Unlock it and try again.";

test('a store that cannot be opened at the start is opened when the person comes back to the app', async () => {
  answerHttpWith(() => Promise.reject(new TypeError('Network request failed')));
  storage.set('accessToken', 'access');
  storage.set('refreshToken', 'refresh');
  storage.set('user', JSON.stringify({ id: 'u1', role: 'customer' }));
  lockKeychain(true);

  const { result } = renderHook(useBoot);
  await waitFor(() => expect(result.current).toBe(true));
  expect(useAuthStore.getState()).toMatchObject({ isLoading: false, isAuthenticated: false });
  expect(sentReports).toHaveLength(1);
  const signInScreen = renderApp(<AuthEntry mode="login" />);
  await screen.findByText(SHUT);
  signInScreen.unmount();
  const signIn = useAuthStore.getState().verifyOtp('+639171234567', '123456');
  expect(signInErrorMessage(await signIn.catch((error) => error), "That code didn't work.")).toBe(
    SHUT,
  );

  await setAppState('background');
  await setAppState('active');
  expect(useAuthStore.getState().isAuthenticated).toBe(false);

  lockKeychain(false);
  await setAppState('active');
  await waitFor(() => expect(useAuthStore.getState().user?.id).toBe('u1'));
  expect(router.replace.mock.calls).toEqual([['/']]);
  // The session that an earlier version kept in the open is moved on this road too.
  expect(storage.getString('accessToken')).toBeFalsy();
});
