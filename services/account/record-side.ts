import type { Side } from '@/services/account/profile-switch.store';
import type { User } from '@/services/session/signed-in-user';

/** Where somebody stands on a job, by the customer whom its record names. Null while that can't be told. */
export function sideOn(
  record: { customerId?: string | null } | null | undefined,
  user: Pick<User, 'id' | 'role'> | null,
): Side | null {
  // Whoever doesn't work may still see the booking of a colleague.
  if (user?.role === 'customer') return 'customer';
  if (user?.role !== 'provider' || !record?.customerId) return null;
  return record.customerId === user.id ? 'customer' : 'provider';
}
