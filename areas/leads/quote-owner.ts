import type { AuthState } from '@/services/session/auth.store';

/** The signed-in Service Provider, or null for anybody else. */
export const currentQuoteOwner = ({ isAuthenticated, user }: AuthState) =>
  isAuthenticated && user?.role === 'provider' ? user.id : null;
