/**
 * Whoever opens the app without a link begins at home, or at sign-in. On the way over the start screen that would be
 * drawn first, and the next one slide over it.
 */
import { Routes } from '@/constants/routes';
import { useAuthStore } from '@/services/session/auth.store';
import { signedInRoute } from '@/services/session/post-sign-in-routing.service';

/** Once the stored session was looked at. */
export function firstAddress(): string {
  const { isAuthenticated, user } = useAuthStore.getState();
  return isAuthenticated && user?.role ? signedInRoute(user) : Routes.AUTH.LOGIN;
}

function sessionRestored(): Promise<void> {
  return new Promise((resolve) => {
    if (!useAuthStore.getState().isLoading) resolve();
    const stop = useAuthStore.subscribe(({ isLoading }) => {
      if (isLoading) return;
      stop();
      resolve();
    });
  });
}

/** The router of a phone passes every link here that opens the app. Without one it is the app's scheme alone. */
export async function redirectSystemPath(link: {
  path: string;
  initial: boolean;
}): Promise<string> {
  const isPlainStart = link.initial && /^\w+:\/*$/.test(link.path);
  if (!isPlainStart) return link.path;
  await sessionRestored();
  return firstAddress();
}
