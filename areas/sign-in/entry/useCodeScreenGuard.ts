import { useRouter } from 'expo-router';
import { useEffect, useRef } from 'react';

import { Routes } from '@/constants/routes';
import { websiteEntry } from '@/services/places/website-entry.service';
import { userWithHome } from '@/services/session/auth.store';
import {
  continueAfterSignIn,
  signedInRoute,
} from '@/services/session/post-sign-in-routing.service';
import { useSignInIntent } from '@/services/sign-in/sign-in-intent.store';

/**
 * Sends on who opens the code screen signed in already, and back to sign-in who opens it with no code on its way. The
 * screen calls what it gets when it leads on by itself: an emptied flow then sends nobody to sign-in.
 */
export function useCodeScreenGuard(contact: string | null) {
  const router = useRouter();
  const isLeaving = useRef(false);

  useEffect(() => {
    const user = userWithHome();
    if (!user) return;
    isLeaving.current = true;
    if (websiteEntry('sign-in')) continueAfterSignIn(router, user);
    else router.replace(signedInRoute(user));
    // Only on arrival: whoever signs in on the screen is led on by it.
    // eslint-disable-next-line react-hooks/exhaustive-deps
  }, []);

  useEffect(() => {
    if (contact || isLeaving.current) return;
    useSignInIntent.getState().setVerifiedServiceReturn(null);
    router.replace(Routes.AUTH.LOGIN);
  }, [contact, router]);

  return () => {
    isLeaving.current = true;
  };
}
