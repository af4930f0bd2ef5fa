import { createHash } from 'node:crypto';

import { useAuthStore } from '@/services/session/auth.store';
import {
  currentContinuation,
  currentPendingFlow,
  isReturnWaiting,
  NATIVE_SOCIAL_FLOW_KEY,
  useSocialSignIn,
  type PendingSocialFlow,
} from '@/services/sign-in/social-sign-in.store';
import { challengeFor, makeVerifier } from '@/services/sign-in/social-sign-in/proof';
import {
  completeSocialSignup,
  errorCodeOf,
  isProviderAuthorizeUrl,
  openSocialSignIn,
  parseSocialReturn,
  redeemSocialOnce,
  socialErrorMessage,
} from '@/services/sign-in/social-sign-in/social-sign-in.service';
import { getSecureItem, initSecureStorage, setSecureItem } from '@/services/storage/secure-storage';
import { onAuthPage, openedUrls, refuseToOpen } from '@/tests/fakes/browser';
import { fakeService, type ServiceAnswer } from '@/tests/support/fake-service';

const service = fakeService();
const START = '/api/v1/auth/social/start';
const REDEEM = '/api/v1/auth/social/redeem';
const NOW = Date.parse('2026-03-02T01:00:00Z');
const PAGE = 'https://accounts.google.com/o/oauth2/v2/auth?state=flow-1';
const session = {
  status: 'signed_in',
  accessToken: 'a',
  refreshToken: 'r',
  user: { id: 'ana', role: 'customer', firstName: 'Ana' },
};
const social = () => useSocialSignIn.getState();
const answerStart = (data: object = {}) =>
  service.on('POST', START, { data: { flowId: 'flow-1', authorizeUrl: PAGE, ...data } });
const comeBackWith = (query: string) => onAuthPage(async (_url, back) => `${back}${query}`);
const start = (options: { linkUserId?: string } = {}) =>
  openSocialSignIn('google', { wantsServiceProvider: true, returnTo: '/request', ...options });

const flow: PendingSocialFlow = {
  flowId: 'flow-1',
  verifier: 'v'.repeat(43),
  provider: 'google',
  wantsServiceProvider: false,
  returnTo: null,
  expiresAt: NOW + 600_000,
};
/** Each handoff goes to the service once in the life of the app, so every test takes another. */
let handoffs = 0;
const redeem = (changes: Partial<PendingSocialFlow> = {}) => {
  social().setPending({ ...flow, ...changes });
  handoffs += 1;
  return redeemSocialOnce('flow-1', `ticket-${handoffs}`);
};

beforeEach(() => {
  jest.useFakeTimers({ now: NOW, doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'] });
  useAuthStore.setState({ ...useAuthStore.getInitialState(), isLoading: false }, true);
  social().clear();
});

test('the verifier is fresh and its challenge is its digest', async () => {
  const { verifier, challenge } = await makeVerifier();
  expect(verifier).toMatch(/^[\w-]{43}$/);
  expect(challenge).toBe(createHash('sha256').update(verifier).digest('base64url'));
  expect((await makeVerifier()).verifier).not.toBe(verifier);
  // The example of the method's own standard.
  expect(await challengeFor('dBjftJeZ4CVP-mB92K27uhbUJU1p1r_wW1gFWFOEjXk')).toBe(
    'E9Melhoa2OwvFrEMTJguCHaoeK1t8URWbuGJSstw-cM',
  );
});

test.each([
  [PAGE, true],
  ['https://accounts.google.com:443/', true],
  ['https://accounts.google.com:8443/', false],
  ['http://accounts.google.com/', false],
  ['https://evil.accounts.google.com/', false],
  ['https://accounts.google.com.evil.example/', false],
  ['https://accounts.google.com@evil.example/', false],
  ['https://somebody@accounts.google.com/', false],
  ['https://www.facebook.com/dialog/oauth', false],
  [`https://accounts.google.com/${'a'.repeat(4096)}`, false],
  ['accounts.google.com', false],
  [undefined, false],
])('a page for people to sign in on: %.60s %s', async (address, isSafe) => {
  expect(isProviderAuthorizeUrl('google', address)).toBe(isSafe);
  answerStart({ authorizeUrl: address });
  expect(await start()).toEqual(isSafe ? { kind: 'cancelled' } : { kind: 'failed', code: null });
  expect(openedUrls).toEqual(isSafe ? [address] : []);
});

test.each([
  [{ params: { flow: ['f1', 'f2'], h: 'h1' } }, { flowId: 'f1', handoff: 'h1', error: null }],
  [{ params: { flow: 'a.b', h: '' } }, { flowId: null, handoff: null, error: null }],
  [{ url: 'x://y?flow=q&h=h1#flow=f' }, { flowId: 'f', handoff: 'h1', error: null }],
  [
    { hash: '#flow=a', url: 'x://y#flow=b' },
    { flowId: 'a', handoff: null, error: null },
  ],
  [{ url: 'x://y?error=access_denied' }, { flowId: null, handoff: null, error: 'access_denied' }],
  [{ url: 'x://y?error=Bad-Code' }, { flowId: null, handoff: null, error: 'unknown' }],
])('a return address %j', (sources, expected) => {
  expect(parseSocialReturn(sources)).toEqual(expected);
});

describe('the way to the provider and back', () => {
  test.each([
    [900_000, 600_000],
    [120_000, 120_000],
    [0, 600_000],
    ['soon', 600_000],
  ])('a flow that lasts %s ends after %d', async (expiresInMs, lifetime) => {
    answerStart({ expiresInMs });
    comeBackWith('?flow=flow-1&h=ticket');
    expect(await start()).toEqual({ kind: 'returned', flowId: 'flow-1', handoff: 'ticket' });
    expect(social().pending).toMatchObject({
      expiresAt: NOW + lifetime,
      wantsServiceProvider: true,
      returnTo: '/request',
    });
    expect(service.calls[0]?.body).toMatchObject({ intent: 'sign_in', platform: 'android' });
    expect(JSON.stringify(service.calls)).not.toContain(social().pending?.verifier);
    expect(isReturnWaiting('ticket')).toBe(true);
  });

  test.each<[string, () => void, object]>([
    ['was closed', () => {}, { kind: 'cancelled' }],
    ['was declined', () => comeBackWith('?error=access_denied'), { kind: 'cancelled' }],
    [
      'took too long',
      () => comeBackWith('?error=social_flow_expired'),
      { kind: 'failed', code: 'social_flow_expired' },
    ],
    ['gave no ticket', () => comeBackWith('?flow=flow-1'), { kind: 'failed', code: null }],
    ["can't be opened", refuseToOpen, { kind: 'failed', code: 'no_browser' }],
  ])('a page that %s leaves no flow behind', async (_case, prepare, outcome) => {
    answerStart();
    prepare();
    expect(await start()).toEqual(outcome);
    expect(social().pending).toBeNull();
    expect(getSecureItem(NATIVE_SOCIAL_FLOW_KEY)).toBeUndefined();
  });

  test('a return that a screen has taken over survives the closing browser', async () => {
    answerStart();
    onAuthPage(async () => {
      social().claim('ticket');
      return null;
    });
    expect(await start()).toEqual({ kind: 'cancelled' });
    expect(social().pending?.flowId).toBe('flow-1');
  });

  test('a connection is only started for who is signed in, also when that changes on the way', async () => {
    const failure = { kind: 'failed', code: 'social_session_changed' };
    expect(await start({ linkUserId: 'ana' })).toEqual(failure);
    expect(service.calls).toHaveLength(0);

    useAuthStore.setState({ isAuthenticated: true, user: { id: 'ana', role: 'customer' } });
    service.on('POST', START, () => {
      useAuthStore.setState({ user: { id: 'ben', role: 'customer' } });
      return { data: { flowId: 'flow-1', authorizeUrl: PAGE } };
    });
    expect(await start({ linkUserId: 'ana' })).toEqual(failure);
    expect(openedUrls).toEqual([]);
  });
});

describe('what the ticket is traded for', () => {
  test('a session, once, for everyone who asks', async () => {
    service.on('POST', REDEEM, { data: session });
    const first = redeem();
    await expect(first).resolves.toEqual({ status: 'signed_in' });
    await expect(redeemSocialOnce('flow-1', `ticket-${handoffs}`)).resolves.toEqual({
      status: 'signed_in',
    });
    expect(service.calls).toHaveLength(1);
    expect(service.calls[0]?.body).toMatchObject({ verifier: flow.verifier });
    expect(useAuthStore.getState().user?.id).toBe('ana');
  });

  test('a refusal, which is not asked for again', async () => {
    service.on('POST', REDEEM, { error: { code: 'social_handoff_expired' } });
    const code = 'social_handoff_expired';
    expect(errorCodeOf(await redeem().catch((error: unknown) => error))).toBe(code);
    const again = redeemSocialOnce('flow-1', `ticket-${handoffs}`);
    expect(errorCodeOf(await again.catch((error: unknown) => error))).toBe(code);
    expect(service.calls).toHaveLength(1);
  });

  test.each<[string, Partial<PendingSocialFlow>, ServiceAnswer, string]>([
    ['a session for a connection', { linkUserId: 'ana' }, { data: session }, 'unexpected_answer'],
    [
      'another provider',
      { linkUserId: 'ana' },
      { data: { status: 'linked', provider: 'facebook' } },
      'unexpected_answer',
    ],
    ['a connection for a sign-in', {}, { data: { status: 'linked' } }, 'unexpected_answer'],
    ['no token to go on with', {}, { data: { status: 'needs_account' } }, 'unexpected_answer'],
    ['an ended flow', { expiresAt: NOW }, { data: session }, 'flow_not_found'],
  ])('%s is turned down', async (_case, changes, answer, code) => {
    const user = { id: 'ana', role: 'customer' as const };
    if (changes.linkUserId) useAuthStore.setState({ isAuthenticated: true, user });
    service.on('POST', REDEEM, answer);
    await expect(redeem(changes)).rejects.toThrow(`social_${code}`);
    expect(getSecureItem('accessToken')).toBeUndefined();
  });

  test('a way on, with only what can be trusted of it', async () => {
    const answer = {
      status: 'needs_link',
      continuationToken: 'go-on',
      email: 'ana@example.com',
      firstName: ' Ana ',
      methods: { email: 'yes', phone: '+63917•••4567' },
      expiresInSeconds: 1800,
    };
    service.on('POST', REDEEM, { data: answer });
    await expect(redeem()).resolves.toEqual({ status: 'needs_link' });
    expect(currentContinuation()).toMatchObject({
      email: 'ana@example.com',
      firstName: 'Ana',
      lastName: '',
      methods: { email: false, phone: '+63917•••4567' },
    });
    expect(currentPendingFlow()?.expiresAt).toBe(NOW + 1_800_000);
    expect(currentContinuation(NOW + 1_800_000)).toBeNull();

    service.on('POST', REDEEM, {
      data: { ...answer, expiresInSeconds: 60, methods: { phone: '0917 123 4567' } },
    });
    await redeem({ provider: 'facebook' });
    expect(currentContinuation()).toMatchObject({ email: null, methods: { phone: null } });
    expect(currentPendingFlow()?.expiresAt).toBe(flow.expiresAt);
  });

  test('a new account may turn out to belong to an older one', async () => {
    await expect(completeSocialSignup({})).rejects.toThrow('social_continuation_expired');
    service.on('POST', REDEEM, { data: { status: 'needs_account', continuationToken: 'go-on' } });
    await redeem();
    const path = '/api/v1/auth/social/complete-signup';
    service.on('POST', path, { data: { status: 'needs_link', continuationToken: 'link' } });
    await expect(completeSocialSignup({})).resolves.toEqual({
      linkedExisting: false,
      needsLink: true,
    });
    expect(currentContinuation()).toMatchObject({ kind: 'needs_link', continuationToken: 'link' });
    expect(service.callsTo('POST', path)[0]?.headers).toHaveProperty('x-legal-versions');
  });
});

test('a flow outlives the app, but not its time, and only in one piece', async () => {
  const restart = () => useSocialSignIn.setState({ pending: null });
  social().setPending(flow);
  restart();
  expect(currentPendingFlow()).toEqual(flow);
  restart();
  expect(currentPendingFlow(flow.expiresAt)).toBeNull();
  expect(getSecureItem(NATIVE_SOCIAL_FLOW_KEY)).toBeUndefined();

  await initSecureStorage();
  for (const record of [
    'nonsense',
    JSON.stringify({ ...flow, verifier: 'v'.repeat(42) }),
    JSON.stringify({ ...flow, linkUserId: '' }),
  ]) {
    setSecureItem(NATIVE_SOCIAL_FLOW_KEY, record);
    expect(currentPendingFlow()).toBeNull();
  }
});

test.each([
  [
    'social_provider_already_linked',
    'google',
    null,
    'Your Dalvenora account already has a Google account connected.',
  ],
  [
    'social_provider_already_linked',
    null,
    null,
    'Your Dalvenora account already has this kind of account connected.',
  ],
  ['account_deactivated', 'google', null, "This account can't sign in. Contact us."],
  [
    'account_deactivated',
    null,
    'help@example.com',
    "This account can't sign in. Contact us at help@example.com.",
  ],
  [
    'storage_blocked',
    null,
    null,
    'Your browser blocked this sign-in. Allow site data for service.test, or use your email or mobile number.',
  ],
  ['constructor', null, null, 'Something went wrong. Try again.'],
  [null, 'facebook', null, 'Something went wrong. Try again.'],
] as const)('words for %s (%s)', (code, provider, supportEmail, sentence) => {
  expect(socialErrorMessage(code, provider, supportEmail)).toBe(sentence);
});
