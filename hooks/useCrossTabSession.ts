import { useEffect } from 'react';

import {
  adoptStoredAccount,
  getAccessToken,
  getStoredUser,
  onOtherTabSessionChange,
} from '@/services/secure-storage';
import { useAuthStore } from '@/stores/auth.store';

/** In a browser, follows a sign-in or sign-out made in another tab. A phone has one window and gives no such signal. */
export function useCrossTabSession(): void {
  useEffect(
    () =>
      onOtherTabSessionChange(() => {
        adoptStoredAccount();
        if (getAccessToken() && getStoredUser()) useAuthStore.getState().hydrate();
        else useAuthStore.setState({ user: null, isAuthenticated: false, otpRequestId: null });
      }),
    [],
  );
}
