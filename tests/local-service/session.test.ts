import { createHash, randomBytes } from 'node:crypto';

import { SEEDED_ACCOUNTS, SIGN_IN_CODE, SPECIAL_CONTACTS } from '@/local-service/accounts';

import { localService } from './client';

const service = localService();
const { customer } = SEEDED_ACCOUNTS;

afterEach(() => jest.restoreAllMocks());

const refresh = (refreshToken: string, way = 'refresh-token') =>
  service.call('POST', `/auth/${way}`, { body: { refreshToken } });

it('refuses an expired access token', async () => {
  const { accessToken: token } = await service.signIn(customer);
  expect((await service.call('GET', '/auth/me', { token })).status).toBe(200);
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 15 * 60_000);
  expect((await service.call('GET', '/auth/me', { token })).status).toBe(401);
});

it('takes a refresh token until one of those that it gave out has been used', async () => {
  const first = (await service.signIn(customer)).refreshToken;
  const lost = (await refresh(first)).data.refreshToken;
  expect((await refresh(first)).status).toBe(200);
  const received = (await refresh(first)).data.refreshToken;

  expect((await refresh(received)).status).toBe(200);
  expect((await refresh(first)).status).toBe(401);
  expect((await refresh(lost)).status).toBe(401);
  expect((await refresh(received)).status).toBe(200);
});

it('tells of a new role again when the answer that told of it was lost', async () => {
  const account = service.world.addAccount({ phone: '+639175550102', password: 'secret 1' });
  const { refreshToken } = await service.signIn({ ...customer, ...account } as typeof customer);
  account.role = 'provider';

  expect((await refresh(refreshToken)).error?.code).toBe('role_changed');
  const told = { roleChanged: true, role: 'provider', previousRole: 'customer' };
  expect((await refresh(refreshToken, 'role-refresh')).data).toMatchObject(told);
  expect((await refresh(refreshToken)).error?.code).toBe('role_changed');
  expect((await refresh(refreshToken, 'role-refresh')).data).toMatchObject(told);
});

it('takes a phone code once, after it was asked for, and makes a new account for a new number', async () => {
  const phone = '0917 555 0101';
  const verify = (code: string) =>
    service.call('POST', '/auth/verify-otp', { body: { phone, code } });
  expect((await verify(SIGN_IN_CODE)).error?.code).toBe('otp_not_found');
  await service.call('POST', '/auth/send-otp', { body: { phone } });
  expect((await verify('000000')).error?.code).toBe('otp_incorrect');
  expect((await verify(SIGN_IN_CODE)).data).toMatchObject({
    isNewUser: true,
    user: { phone: '+639175550101', firstName: null },
  });
  expect((await verify(SIGN_IN_CODE)).error?.code).toBe('otp_not_found');
});

it.each([
  [SPECIAL_CONTACTS.wantsCaptchaPhone, {}, 428],
  [SPECIAL_CONTACTS.wantsCaptchaPhone, { captchaToken: 'solved' }, 200],
  [SPECIAL_CONTACTS.lockedOutPhone, {}, 429],
  [SPECIAL_CONTACTS.notOnWhatsAppPhone, { channel: 'whatsapp' }, 422],
])('answers a code request for %s with %j by %i', async (phone, more, status) => {
  const answer = await service.call('POST', '/auth/send-otp', { body: { phone, ...more } });
  expect(answer.status).toBe(status);
});

it('finishes a Google sign-in only for whoever started it', async () => {
  const verifier = randomBytes(32).toString('base64url');
  const appChallenge = createHash('sha256').update(verifier).digest('base64url');
  const start = await service.call('POST', '/auth/social/start', {
    body: { provider: 'google', platform: 'android', intent: 'sign_in', appChallenge },
  });
  const page = new URL(start.data.authorizeUrl);
  const back = `${page.searchParams.get('redirect_uri')}?state=${page.searchParams.get('state')}`;
  const answer = await nodeHttp.fetch(`${back}&code=${customer.email}`, { redirect: 'manual' });
  const returned = new URL(answer.headers.get('location') ?? '');
  expect(returned.href).toMatch(/^dalvenora:\/\/auth\/social-done\?/);

  const redeem = (shown: string) =>
    service.call('POST', '/auth/social/redeem', {
      body: {
        flowId: returned.searchParams.get('flow'),
        handoff: returned.searchParams.get('h'),
        verifier: shown,
      },
    });
  expect((await redeem('A'.repeat(43))).status).toBe(403);
  expect((await redeem(verifier)).data).toMatchObject({
    status: 'signed_in',
    user: { id: customer.id },
  });
  expect((await redeem(verifier)).error?.code).toBe('social_handoff_used');
});
