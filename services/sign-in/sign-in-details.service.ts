import { apiClient } from '@/services/http/api-client.service';
import { answerData } from '@/services/http/service-answer';
import { withCodeSettings } from '@/services/sign-in/phone-code-settings';
import { deviceFingerprint } from '@/services/sign-in/sign-in.service';
import { fieldsOf, isFilled } from '@/utils/records';

export type ContactKind = 'phone' | 'email';

/** The contacts that a person signs in with. */
export type SignInDetails = {
  phone: string | null;
  /** On the account, but never shown to be the person's. */
  unconfirmedPhone: string | null;
  email: string | null;
  emailConfirmed: boolean;
  /** A change that the service makes later, unless it is cancelled. */
  waitingChange: { kind: ContactKind; effectiveAt: string } | null;
  sharedTestAccount: boolean;
};

export type ContactChangeResult =
  | { status: 'confirmed'; value: string }
  | { status: 'scheduled'; value: string; effectiveAt: string }
  | {
      status: 'changed';
      value: string;
      /** Take the place of the session's tokens: the old ones end with the change. */
      tokens: { accessToken: string; refreshToken: string } | null;
    };

const BASE = '/api/v1/account/sign-in';
const SHORTEST_FINGERPRINT = 8;
/** A refusal that asks the person to confirm who they are has to reach the screen. */
const ONCE = { auth: 'session-no-replay', renewsOldToken: true } as const;

const text = (value: unknown) => (typeof value === 'string' ? value : null);

async function fingerprintField(): Promise<{ deviceFingerprint?: string }> {
  const fingerprint = await deviceFingerprint();
  return fingerprint && fingerprint.length >= SHORTEST_FINGERPRINT
    ? { deviceFingerprint: fingerprint }
    : {};
}

const send = async (path: string, body: Record<string, unknown>) =>
  fieldsOf(answerData(await apiClient.post(`${BASE}/${path}`, body, ONCE)));

export async function getSignInDetails(): Promise<SignInDetails> {
  const data = fieldsOf(answerData(await apiClient.get(BASE)));
  const email = fieldsOf(data.email);
  const { kind, effectiveAt } = fieldsOf(data.waitingChange);
  const isWaiting = (kind === 'phone' || kind === 'email') && typeof effectiveAt === 'string';
  return {
    phone: text(fieldsOf(data.phone).number),
    unconfirmedPhone: text(data.unconfirmedPhone),
    email: text(email.address),
    emailConfirmed: email.confirmed === true,
    waitingChange: isWaiting ? { kind, effectiveAt } : null,
    sharedTestAccount: data.sharedTestAccount === true,
  };
}

/** Shows that it is the account's owner who changes it. Holds for the calls of the next minutes. */
export async function confirmWithPassword(password: string): Promise<void> {
  await send('reauth/password', { password, ...(await fingerprintField()) });
}

const stepPath = (kind: ContactKind, confirmOnly: boolean) =>
  kind === 'phone' && confirmOnly ? 'phone/confirm' : `${kind}/change`;

/**
 * Has a code sent to the new contact and gives the contact as the service wrote it. With `confirmOnly` the number
 * belongs to the account already and is only confirmed.
 */
export async function requestContactCode(
  kind: ContactKind,
  value: string,
  confirmOnly = false,
): Promise<string> {
  const answer = await withCodeSettings(
    send(`${stepPath(kind, confirmOnly)}/request`, { [kind]: value }),
  );
  return text(answer[kind]) || value;
}

export async function confirmContactCode(
  kind: ContactKind,
  value: string,
  code: string,
  confirmOnly = false,
): Promise<ContactChangeResult> {
  const path = `${stepPath(kind, confirmOnly)}/verify`;
  if (kind === 'phone' && confirmOnly) {
    const { phone } = await send(path, { phone: value, code });
    return { status: 'confirmed', value: text(phone) ?? value };
  }
  const device = { ...(await fingerprintField()), platform: 'android' };
  const answer = await send(path, { [kind]: value, code, ...device });
  const { status, effectiveAt, accessToken, refreshToken } = answer;
  if (status === 'scheduled' && typeof effectiveAt === 'string')
    return { status, value, effectiveAt };
  if (status !== 'changed') throw new Error('The change returned an unexpected response.');
  const hasTokens = isFilled(accessToken) && isFilled(refreshToken);
  return { status, value, tokens: hasTokens ? { accessToken, refreshToken } : null };
}

/** Tells whether there was a change to cancel. */
export async function cancelWaitingChange(): Promise<boolean> {
  return fieldsOf(answerData(await apiClient.delete(`${BASE}/waiting-change`))).cancelled === true;
}
