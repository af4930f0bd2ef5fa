import { getDeviceFingerprint, resolveAppVersion } from '@/services/config/device.service';
import { apiClient } from '@/services/http/api-client.service';
import { answerData } from '@/services/http/service-answer';
import { readUser, type SignInSession } from '@/services/session/signed-in-user';
import { shownLegalVersionsHeaders } from '@/services/legal/shown-legal-versions-headers';
import { withCodeSettings } from '@/services/sign-in/phone-code-settings';
import { useSignInIntent } from '@/services/sign-in/sign-in-intent.store';
import { MINUTE_MS } from '@/utils/manila-clock';
import { fieldsOf, isFilled, isRecord } from '@/utils/records';

export type PhoneChannel = 'sms' | 'whatsapp';

export type EmailCodeReceipt = {
  challengeId: string;
  resent: boolean;
  expiresInMs: number;
  resendInMs: number;
  validForMs: number;
  message: string;
  delivery: 'accepted' | 'unknown';
};

export type NeedsAccount = {
  status: 'needs_account';
  email: string;
  signupToken: string;
  signupExpiresInSeconds: number;
  phoneRequired: boolean;
};

export type EmailSignup = {
  signupToken: string;
  firstName?: string;
  lastName?: string;
  phone?: string;
};

const EMAIL_CODE_VALID_MS = 5 * MINUTE_MS;
const SIGNUP_TOKEN_SECONDS = 30 * 60;
const UNEXPECTED_SIGN_IN = 'Sign-in returned an unexpected response. Please try again.';

/** A device that can't tell its fingerprint signs in without it. */
export async function deviceFingerprint(): Promise<string | undefined> {
  try {
    return (await getDeviceFingerprint()) || undefined;
  } catch {
    return undefined;
  }
}

/** What every step of a sign-in tells too. */
export const deviceAndInvite = async () => ({
  deviceFingerprint: await deviceFingerprint(),
  inviteCode: useSignInIntent.getState().inviteCode ?? undefined,
});

const appVersion = () => resolveAppVersion() ?? undefined;

const number = (value: unknown, fallback: number) => (typeof value === 'number' ? value : fallback);

/** Reads a completed sign-in; `what` opens the sentence of a failure. */
export function readSignInSession(answer: unknown, what = 'Sign-in'): SignInSession {
  if (answer === undefined || answer === null) {
    throw new Error(`${what} returned an unexpected response. Please try again.`);
  }
  const session = fieldsOf(answer);
  const { accessToken, refreshToken } = session;
  if (!isFilled(accessToken))
    throw new Error(`${what} returned no access token. Please try again.`);
  if (!isFilled(refreshToken))
    throw new Error(`${what} returned no refresh token. Please try again.`);
  const user = readUser(session.user);
  if (!user) throw new Error(`${what} returned no user object. Please try again.`);
  return { accessToken, refreshToken, user, isNewUser: session.isNewUser === true };
}

// Sign-in calls are anonymous: a wrong code answered with 401 must neither end a session nor be sent twice.

export async function sendPhoneCode(
  phone: string,
  captchaToken?: string,
  channel?: PhoneChannel,
): Promise<PhoneChannel | null> {
  const body = {
    phone,
    captchaToken,
    channel,
    ...(await deviceAndInvite()),
    appVersion: appVersion(),
  };
  const answer = answerData(
    await withCodeSettings(apiClient.post('/api/v1/auth/send-otp', body, { auth: 'anonymous' })),
  );
  const used = isRecord(answer) ? answer.channel : null;
  return used === 'sms' || used === 'whatsapp' ? used : null;
}

export async function checkPhoneCode(phone: string, code: string): Promise<SignInSession> {
  const body = {
    phone,
    code,
    ...(await deviceAndInvite()),
    appVersion: appVersion(),
  };
  const response = await apiClient.post('/api/v1/auth/verify-otp', body, {
    auth: 'anonymous',
    headers: shownLegalVersionsHeaders(),
  });
  return readSignInSession(answerData(response), 'OTP verification');
}

export async function sendEmailCode(
  email: string,
  captchaToken?: string,
): Promise<EmailCodeReceipt> {
  const body = {
    email,
    captchaToken: captchaToken || undefined,
    ...(await deviceAndInvite()),
    appVersion: appVersion(),
  };
  const answer = answerData(
    await apiClient.post('/api/v1/auth/email-code/request', body, { auth: 'anonymous' }),
  );
  if (
    !isRecord(answer) ||
    typeof answer.challengeId !== 'string' ||
    typeof answer.expiresInMs !== 'number' ||
    typeof answer.resendInMs !== 'number'
  ) {
    throw new Error('The code request returned an unexpected response. Please try again.');
  }
  return {
    challengeId: answer.challengeId,
    resent: answer.resent === true,
    expiresInMs: answer.expiresInMs,
    resendInMs: answer.resendInMs,
    validForMs: number(answer.validForMs, EMAIL_CODE_VALID_MS),
    message: typeof answer.message === 'string' ? answer.message : '',
    delivery: answer.delivery === 'unknown' ? 'unknown' : 'accepted',
  };
}

export async function checkEmailCode(
  email: string,
  code: string,
): Promise<SignInSession | NeedsAccount> {
  const body = {
    email,
    code,
    ...(await deviceAndInvite()),
    appVersion: appVersion(),
  };
  const answer = answerData(
    await apiClient.post('/api/v1/auth/email-code/verify', body, { auth: 'anonymous' }),
  );
  if (!isRecord(answer) || answer.status !== 'needs_account') return readSignInSession(answer);
  if (typeof answer.signupToken !== 'string' || typeof answer.email !== 'string')
    throw new Error(UNEXPECTED_SIGN_IN);
  return {
    status: 'needs_account',
    email: answer.email,
    signupToken: answer.signupToken,
    signupExpiresInSeconds: number(answer.signupExpiresInSeconds, SIGNUP_TOKEN_SECONDS),
    phoneRequired: answer.phoneRequired !== false,
  };
}

export async function createEmailAccount(signup: EmailSignup): Promise<SignInSession> {
  const body = { ...signup, ...(await deviceAndInvite()) };
  const response = await apiClient.post('/api/v1/auth/email-code/complete-signup', body, {
    auth: 'anonymous',
    headers: shownLegalVersionsHeaders(),
  });
  return readSignInSession(answerData(response));
}
