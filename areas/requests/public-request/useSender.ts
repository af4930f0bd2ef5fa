import { useCustomerProfile } from '@/services/account/account-profiles.service';
import { useSideInUse } from '@/services/account/profile-switch.store';
import { useAuthStore } from '@/services/session/auth.store';

/** Who has the form open. */
export type Sender =
  | 'visitor'
  | 'customer'
  /** A customer too, but on their other side just now. */
  | 'also-customer'
  | 'no-customer'
  /** The service is asked which of the two it is, or couldn't say. */
  | 'unread'
  | 'unreadable';

export function useSender(): { sender: Sender; readAgain: () => void } {
  const isSignedIn = useAuthStore(({ isAuthenticated, user }) => isAuthenticated && !!user);
  const side = useSideInUse();
  const { has, isReading, readAgain } = useCustomerProfile(isSignedIn && side !== 'customer');
  return { sender: senderOf(), readAgain };

  function senderOf(): Sender {
    if (!isSignedIn) return 'visitor';
    if (side === 'customer') return 'customer';
    if (has === null) return isReading ? 'unread' : 'unreadable';
    return has ? 'also-customer' : 'no-customer';
  }
}
