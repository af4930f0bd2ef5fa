import { createHash, randomBytes } from 'node:crypto';

import { SEEDED_ACCOUNTS, SIGN_IN_CODE, SPECIAL_CONTACTS } from '@/local-service/accounts';

import { localService } from './client';

const service = localService({ refreshReuseSeconds: 0 });
const { customer } = SEEDED_ACCOUNTS;

afterEach(() => jest.restoreAllMocks());

it('refuses an expired access token, and a refresh token that was replaced', async () => {
  const first = await service.signIn(customer);
  expect((await service.call('GET', '/auth/me', { token: first.accessToken })).status).toBe(200);
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 15 * 60_000);
  expect((await service.call('GET', '/auth/me', { token: first.accessToken })).status).toBe(401);

  const refresh = (refreshToken: string) =>
    service.call('POST', '/auth/refresh-token', { body: { refreshToken } });
  const second = (await refresh(first.refreshToken)).data;
  expect((await service.call('GET', '/auth/me', { token: second.accessToken })).status).toBe(200);
  expect((await refresh(first.refreshToken)).status).toBe(401);
  expect((await refresh(second.refreshToken)).status).toBe(200);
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
