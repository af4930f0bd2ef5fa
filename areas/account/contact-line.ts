import type { User } from '@/services/session/signed-in-user';
import { formatPHPhone } from '@/utils/ph-phone';

/** How the person is reached, under their name: the e-mail address, or else the phone number. */
export function contactLine({ email, phone }: User): string | null {
  return email?.trim() || (phone ? formatPHPhone(phone) : null);
}
