import { platformConfig } from '@/services/config/platform-config';
import type { SocialProvider } from '@/services/sign-in/social-sign-in.store';
import { entryOf } from '@/utils/code-words';

export const SOCIAL_PROVIDER_NAMES: Readonly<Record<SocialProvider, string>> = {
  google: 'Google',
  facebook: 'Facebook',
};

const WEB_APP_HOST = /^[a-z]+:\/\/([^/?#]+)/i.exec(platformConfig.apiUrl)?.[1] ?? '';

const TOOK_TOO_LONG = 'That took too long. Try again.';
const TOO_MANY = 'Too many sign-in attempts. Try again later.';

type Wording = (name: string | null, supportEmail: string | null) => string;

const WORDINGS: Readonly<Record<string, Wording>> = {
  social_sign_in_unavailable: (name) =>
    `${name ? `${name} sign-in` : 'This sign-in'} is turned off right now. Use your email or mobile number instead.`,
  social_provider_unavailable: (name) =>
    `We couldn't reach ${name ?? 'the sign-in page'}. Try again, or use your email or mobile number.`,
  social_flow_expired: () => TOOK_TOO_LONG,
  social_handoff_expired: () => TOOK_TOO_LONG,
  social_handoff_used: () => TOOK_TOO_LONG,
  social_flow_not_found: () => TOOK_TOO_LONG,
  social_continuation_expired: () => TOOK_TOO_LONG,
  social_session_changed: () =>
    'Your sign-in changed. Open Sign-in methods on your account and try again.',
  social_identity_linked_elsewhere: (name) =>
    `This ${name ? `${name} ` : ''}account is already connected to another Dalvenora account.`,
  social_existing_sign_in_required: () =>
    'Use the mobile number or email you usually sign in with. If you have lost access, choose Can’t get in on the sign-in screen.',
  social_provider_already_linked: (name) =>
    `Your Dalvenora account already has ${name ? `a ${name} account` : 'this kind of account'} connected.`,
  social_sign_in_not_allowed: () => 'This is a staff account. Sign in on the admin site.',
  account_deactivated: (_name, supportEmail) =>
    `This account can't sign in. Contact us${supportEmail ? ` at ${supportEmail}` : ''}.`,
  social_start_limit: () => TOO_MANY,
  social_failure_limit: () => TOO_MANY,
  storage_blocked: () =>
    `Your browser blocked this sign-in. Allow site data for ${WEB_APP_HOST}, or use your email or mobile number.`,
  no_browser: () =>
    "We couldn't open the browser on this phone. Use your email or mobile number instead.",
  in_app_browser_google: () =>
    `Google sign-in doesn't work inside the Facebook or Messenger browser. Open ${WEB_APP_HOST} in Chrome, or continue with Facebook, email or mobile number.`,
};

/** The sentence for a Google or Facebook sign-in, or a connection, that failed with this code. */
export function socialErrorMessage(
  code: string | null,
  provider?: SocialProvider | null,
  supportEmail?: string | null,
): string {
  const wording = entryOf(WORDINGS, code);
  return wording
    ? wording(provider ? SOCIAL_PROVIDER_NAMES[provider] : null, supportEmail ?? null)
    : 'Something went wrong. Try again.';
}
