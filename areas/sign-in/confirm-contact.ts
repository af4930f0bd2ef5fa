import { ApiError } from '@/services/http/api-client.service';
import { getErrorCode } from '@/services/http/error-message';
import { sendOrCheck } from '@/services/http/send-once';
import { useAuthStore } from '@/services/session/auth.store';
import { whileTokensChange } from '@/services/session/session-tokens';
import {
  contactInChange,
  forgetContactInChange,
  rememberContactInChange,
} from '@/services/sign-in/contact-in-change';
import {
  confirmContactCode,
  getSignInDetails,
  type ContactChangeResult,
  type ContactKind,
  type SignInDetails,
} from '@/services/sign-in/sign-in-details.service';
import { normalizePHPhone } from '@/utils/ph-phone';

type NewContact = {
  kind: ContactKind;
  value: string;
  /** The number belongs to the account already. */
  confirmOnly: boolean;
};

/**
 * Makes a contact the account's own with the code that went there, and takes the session along. After a failure the
 * account itself says whether it has the contact.
 */
export async function confirmContact(
  contact: NewContact,
  code: string,
): Promise<ContactChangeResult> {
  const find = () => findContact(contact);
  // Its code is used up if an earlier try got through.
  const wasSent = contactInChange()?.value === keptValue(contact);
  const outcome =
    (wasSent && (await find())) ||
    // A code that was wrong has changed nothing; there is nothing to look for.
    (await sendOrCheck(() => sendCode(contact, code).catch(wrongCodeOrThrow), find));
  if (outcome instanceof ApiError) throw outcome;
  forgetContactInChange();
  return outcome;
}

const keptValue = ({ kind, value }: NewContact) =>
  kind === 'phone' ? normalizePHPhone(value) : value;

/** A change ends the session's tokens, so the new ones are stored before anything else happens. */
function sendCode(contact: NewContact, code: string) {
  const { kind, value, confirmOnly } = contact;
  return whileTokensChange(async () => {
    rememberContactInChange({ kind, value: keptValue(contact) });
    const result = await confirmContactCode(kind, value, code, confirmOnly);
    applyToSession(kind, result);
    return result;
  });
}

function wrongCodeOrThrow(failure: unknown): ApiError {
  if (!(failure instanceof ApiError) || getErrorCode(failure) !== 'otp_incorrect') throw failure;
  forgetContactInChange();
  return failure;
}

async function findContact(contact: NewContact): Promise<ContactChangeResult | null> {
  const details = await getSignInDetails();
  // The session lives, so it isn't the next sign-in that will tell.
  forgetContactInChange();
  const result = resultShownBy(details, contact);
  if (result) applyToSession(contact.kind, result);
  return result;
}

function resultShownBy(
  { phone, email, emailConfirmed, waitingChange }: SignInDetails,
  { kind, value, confirmOnly }: NewContact,
): ContactChangeResult | null {
  if (waitingChange?.kind === kind)
    return { status: 'scheduled', value, effectiveAt: waitingChange.effectiveAt };
  const isThere =
    kind === 'phone'
      ? phone !== null && normalizePHPhone(phone) === normalizePHPhone(value)
      : emailConfirmed && email?.toLowerCase() === value.toLowerCase();
  if (!isThere) return null;
  return confirmOnly ? { status: 'confirmed', value } : { status: 'changed', value, tokens: null };
}

/** The session goes on with what the service gave out for the changed account. */
function applyToSession(kind: ContactKind, result: ContactChangeResult): void {
  const { user, setUser, applyRotatedSession } = useAuthStore.getState();
  const changes = { [kind]: result.value };
  if (result.status === 'scheduled') return;
  if (result.status === 'changed' && result.tokens)
    applyRotatedSession(result.tokens.accessToken, result.tokens.refreshToken, changes);
  else if (user) setUser({ ...user, ...changes });
}
