import { useAuthStore, type AuthState } from '@/services/session/auth.store';

export const signedInIdOf = ({ isAuthenticated, user }: AuthState): string | null =>
  (isAuthenticated && user?.id) || null;

/** For work that waited for something: whether it still belongs to whoever is signed in. */
export const isSignedInAs = (accountId: string): boolean =>
  signedInIdOf(useAuthStore.getState()) === accountId;
