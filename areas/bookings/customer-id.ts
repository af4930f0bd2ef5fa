import { type AuthState, useAuthStore } from '@/services/session/auth.store';

/** Whose bookings are shown; null for a visitor and for somebody who isn't a customer. */
const customerIdFromAuth = ({ isAuthenticated, user }: AuthState): string | null =>
  isAuthenticated && user?.role === 'customer' ? user.id : null;

export const useCustomerId = (): string | null => useAuthStore(customerIdFromAuth);

/** For an answer that comes late: somebody else may have signed in meanwhile. */
export const currentCustomerId = (): string | null => customerIdFromAuth(useAuthStore.getState());
