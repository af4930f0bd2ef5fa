import { act } from '@testing-library/react-native';

import { useAuthStore } from '@/services/session/auth.store';
import type { User } from '@/services/session/signed-in-user';

afterEach(() => act(() => useAuthStore.setState({ user: null, isAuthenticated: false })));

/** Has somebody signed in for the rest of a test, as far as the screens can tell. */
export function signInAs(user: Partial<User> & Pick<User, 'role'>): void {
  act(() =>
    useAuthStore.setState({ user: { id: 'u1', ...user }, isAuthenticated: true, isLoading: false }),
  );
}
