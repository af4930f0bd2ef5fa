import { useEffect } from 'react';

import { useAuthStore } from '@/services/session/auth.store';
import {
  adoptStoredAccount,
  getAccessToken,
  getStoredUser,
  onOtherTabSessionChange,
} from '@/services/storage/secure-storage';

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
