import type { SocialProvider } from '@/services/sign-in/social-sign-in.store';

/** The only hosts whose pages the app opens for people to sign in on. */
const SOCIAL_AUTHORIZE_HOSTS: Readonly<Record<SocialProvider, string>> = {
  google: 'accounts.google.com',
  facebook: 'www.facebook.com',
};

/** Where the provider's pages end and the app takes over again. */
export const SOCIAL_NATIVE_RETURN_URL = 'dalvenora://auth/social-done';

const MAX_ADDRESS_LENGTH = 4096;

export function isProviderAuthorizeUrl(
  provider: SocialProvider,
  address: unknown,
): address is string {
  if (typeof address !== 'string' || address.length > MAX_ADDRESS_LENGTH) return false;
  try {
    const { protocol, hostname, username, password, port } = new URL(address);
    return (
      protocol === 'https:' &&
      hostname === SOCIAL_AUTHORIZE_HOSTS[provider] &&
      username === '' &&
      password === '' &&
      (port === '' || port === '443')
    );
  } catch {
    return false;
  }
}

type SocialReturn = {
  flowId: string | null;
  handoff: string | null;
  error: string | null;
};

type ReturnSources = {
  params?: Record<string, unknown>;
  hash?: string | null;
  url?: string | null;
};

const TICKET = /^[\w-]{1,256}$/;
const ERROR_CODE = /^[a-z_]{1,64}$/;

/** What a return address says, wherever in it the service put that. */
export function parseSocialReturn({ params = {}, hash, url }: ReturnSources): SocialReturn {
  const address = url ?? '';
  const mark = address.indexOf('#');
  const texts = [
    (hash ?? '').replace(/^#/, ''),
    mark < 0 ? '' : address.slice(mark + 1),
    /\?([^#]*)/.exec(address)?.[1] ?? '',
  ].map((text) => new URLSearchParams(text));

  const find = (name: string): string | null => {
    const param = params[name];
    const first: unknown = Array.isArray(param) ? param[0] : param;
    if (typeof first === 'string') return first;
    return texts.find((text) => text.has(name))?.get(name) ?? null;
  };
  const ticket = (name: string) => {
    const value = find(name);
    return value !== null && TICKET.test(value) ? value : null;
  };
  const error = find('error');
  return {
    flowId: ticket('flow'),
    handoff: ticket('h'),
    error: error === null || ERROR_CODE.test(error) ? error : 'unknown',
  };
}
