import { personName } from '@/areas/frames/ProfileCircle';
import type { User } from '@/services/session/signed-in-user';

/** What a Service Provider is called: by the business, and below it by their own name where that is another one. */
export function shownNames(
  user: User | null,
  businessName?: string | null,
): { name: string; person?: string } {
  const person = user ? personName(user) : '';
  const business = businessName?.trim();
  if (!business) return { name: person || 'Service Provider' };
  const isOther = person !== '' && business.toLowerCase() !== person.toLowerCase();
  return isOther ? { name: business, person } : { name: business };
}
