import { EXAMPLE_EMAIL, signInErrorMessage } from '@/areas/sign-in/sign-in-copy';
import { ApiError } from '@/services/http/api-client.service';

export const CONTACT_CHANGE_MESSAGES = {
  codeFailed: "That code didn't work. Check the numbers and try again.",
  codeRunOut: 'This code has run out. Ask for a new code.',
  codeTooMany: 'That was too many tries for this code. Ask for a new code.',
  sendFailed: "We couldn't send the code. Try again.",
  saveFailed: "We couldn't save the change. Try again.",
  passwordFailed: "We couldn't check your password. Try again.",
  phoneFormat: 'Check the number. It should look like 0917 123 4567.',
  emailFormat: `Check the email. It should look like ${EXAMPLE_EMAIL}.`,
} as const;

const refusalOf = (error: unknown) => (error instanceof ApiError ? error.body?.error : null);

/** Whether the service first wants to know that it is the account's owner who asks. */
export function needsConfirmFirst(error: unknown): boolean {
  return (
    error instanceof ApiError &&
    error.status === 401 &&
    refusalOf(error)?.code === 'reauth_required'
  );
}

/** The ways in which the service lets the owner show that, such as "password". */
export function confirmMethods(error: unknown): string[] {
  const methods: unknown = refusalOf(error)?.methods;
  return Array.isArray(methods) ? methods.filter((method) => typeof method === 'string') : [];
}

function wrongCodeMessage(remainingAttempts: unknown): string {
  const left = typeof remainingAttempts === 'number' ? remainingAttempts : NaN;
  if (!(left >= 0 && left <= 2)) return CONTACT_CHANGE_MESSAGES.codeFailed;
  return `That code didn't work. You have ${left} ${left === 1 ? 'try' : 'tries'} left.`;
}

export function contactChangeErrorMessage(error: unknown, fallback: string): string {
  const refusal = refusalOf(error);
  switch (refusal?.code) {
    case 'otp_incorrect':
      return wrongCodeMessage(refusal.remainingAttempts);
    case 'otp_not_found':
      return CONTACT_CHANGE_MESSAGES.codeRunOut;
    case 'otp_attempts_exhausted':
      return CONTACT_CHANGE_MESSAGES.codeTooMany;
    case 'phone_invalid':
      return CONTACT_CHANGE_MESSAGES.phoneFormat;
    case 'email_invalid':
      return CONTACT_CHANGE_MESSAGES.emailFormat;
    default:
      return signInErrorMessage(error, fallback);
  }
}
