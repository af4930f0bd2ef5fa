import type { ContactKind } from '@/services/sign-in/sign-in-details.service';
import { getSecureItem, removeSecureItem, setSecureItem } from '@/services/storage/secure-storage';
import { DAY_MS } from '@/utils/manila-clock';
import { fieldsOf } from '@/utils/records';

export type Contact = { kind: ContactKind; value: string };

const KEY = 'signIn.contactInChange';

/**
 * A change of number or e-mail address ends the session. When its answer is lost, only the next sign-in can tell whether
 * it was made, and with the old contact that would open a second, empty account: so the new one is kept for the form.
 */
export function rememberContactInChange(contact: Contact): void {
  setSecureItem(KEY, JSON.stringify({ ...contact, until: Date.now() + DAY_MS }));
}

/** Once the service has said what became of the change, or somebody has signed in or out. */
export function forgetContactInChange(): void {
  removeSecureItem(KEY);
}

export function contactInChange(): Contact | null {
  try {
    const { kind, value, until } = fieldsOf(JSON.parse(getSecureItem(KEY) ?? 'null'));
    const isKept = typeof until === 'number' && until > Date.now();
    return isKept && (kind === 'phone' || kind === 'email') && typeof value === 'string'
      ? { kind, value }
      : null;
  } catch {
    return null;
  }
}
