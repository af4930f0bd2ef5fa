import { useAuthStore, type AuthState } from '@/services/session/auth.store';

const signedInIdOf = ({ isAuthenticated, user }: AuthState): string | null =>
  (isAuthenticated && user?.id) || null;

export const useSignedInId = (): string | null => useAuthStore(signedInIdOf);

export const signedInId = (): string | null => signedInIdOf(useAuthStore.getState());

/** For work that waited for something: whether it still belongs to whoever is signed in. */
export const isSignedInAs = (accountId: string | null): boolean => signedInId() === accountId;
