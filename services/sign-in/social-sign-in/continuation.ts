import type { SocialContinuation, SocialProvider } from '@/services/sign-in/social-sign-in.store';
import { fieldsOf, isFilled } from '@/utils/records';

const DEFAULT_LIFETIME_SECONDS = 600;
const MAX_EMAIL_LENGTH = 254;
const MAX_NAME_LENGTH = 100;

export const isPositive = (value: unknown): value is number =>
  typeof value === 'number' && Number.isFinite(value) && value > 0;

const nameFrom = (value: unknown) =>
  typeof value === 'string' ? value.trim().slice(0, MAX_NAME_LENGTH) : '';

function emailFrom(value: unknown): string | null {
  const isEmail =
    typeof value === 'string' &&
    value.length <= MAX_EMAIL_LENGTH &&
    /^[^\s@]+@[^\s@]+\.[^\s@]{2,}$/.test(value);
  return isEmail ? value : null;
}

/** "+63" and a number of which only some digits are shown. */
const maskedPhoneFrom = (value: unknown) =>
  typeof value === 'string' && /^\+63[\d\s•*]{6,16}$/.test(value) ? value : null;

/** What is still to do after the provider knows the person, as the service tells it; null for any other answer. */
export function readContinuation(
  answer: Record<string, unknown>,
  provider: SocialProvider,
): SocialContinuation | null {
  const { status, continuationToken, expiresInSeconds } = answer;
  const isKnown =
    status === 'needs_account' || status === 'needs_link' || status === 'confirm_required';
  if (!isKnown || !isFilled(continuationToken)) return null;
  const methods = fieldsOf(answer.methods);
  const seconds = isPositive(expiresInSeconds) ? expiresInSeconds : DEFAULT_LIFETIME_SECONDS;
  return {
    kind: status === 'needs_account' ? status : 'needs_link',
    provider,
    continuationToken,
    // What Facebook calls a person's address may be anybody's.
    email: provider === 'google' ? emailFrom(answer.email) : null,
    firstName: nameFrom(answer.firstName),
    lastName: nameFrom(answer.lastName),
    methods: { email: methods.email === true, phone: maskedPhoneFrom(methods.phone) },
    expiresAt: Date.now() + seconds * 1000,
  };
}
