import { isHttpsCheckoutUrl, openHostedCheckoutUrl } from '@/areas/payments/hosted-checkout';
import { resolveBankVisual } from '@/areas/payments/payment-brand-visuals';
import { resolvePaymentHold } from '@/areas/payments/usePaymentHold';
import {
  createPaymentIntent,
  getPaymentAttempt,
  getWalletBalance,
} from '@/services/payments/payments.service';
import { openedUrls, refuseToOpen } from '@/tests/fakes/browser';
import { fakeService } from '@/tests/support/fake-service';

const service = fakeService();

test('a payment names only what it was given', async () => {
  service.on('POST', '/api/v1/payments/intent', { data: {} });
  await createPaymentIntent('b1', 'wallet', undefined, { returnTo: '' });
  const terms = { expectedTotalAmount: 500, payableRevision: 'r1' };
  await createPaymentIntent('b1', 'maya', terms, { returnTo: 'app' });
  expect(service.calls.map(({ body }) => body)).toEqual([
    { bookingId: 'b1', paymentMethod: 'wallet' },
    { bookingId: 'b1', paymentMethod: 'maya', walletConsent: terms, returnTo: 'app' },
  ]);
});

test('a wallet is named only when an account has two', async () => {
  service.on('GET', '/api/v1/wallet', { data: { availableBalance: 5, pendingBalance: 0 } });
  for (const type of ['provider', 'admin', undefined, { queryKey: ['wallet'] }]) {
    await getWalletBalance(type);
  }
  expect(service.calls.map(({ query }) => query)).toEqual([{ walletType: 'provider' }, {}, {}, {}]);
});

test('the id of a payment stays one part of its address', async () => {
  service.on('GET', '/api/v1/payments/attempts/:id', ({ params }) => ({ data: params }));
  expect(await getPaymentAttempt('a/b c')).toEqual({ id: 'a/b c' });
});

test.each([
  [' HTTPS://pay.example/x ', true],
  ['https://', false],
  ['https://pay.example/a b', false],
  ['http://pay.example', false],
  ['javascript:alert(1)//https://pay.example', false],
  [5, false],
])('%p is a safe payment page: %p', async (address, isSafe) => {
  expect(isHttpsCheckoutUrl(address)).toBe(isSafe);
  expect(await openHostedCheckoutUrl(address)).toBe(isSafe);
  expect(openedUrls).toHaveLength(isSafe ? 1 : 0);
});

test('a page that nothing can open is reported as not opened', async () => {
  refuseToOpen();
  expect(await openHostedCheckoutUrl('https://pay.example')).toBe(false);
});

const open = { externalPaymentsOnHold: false };

test.each([
  [undefined, []],
  [{ externalPaymentMethods: ['card'] }, []],
  [{ externalPaymentsOnHold: 'false', externalPaymentMethods: ['card'] }, []],
  [open, []],
  [{ ...open, externalPaymentMethods: ['qrph', 'gcash', 'GCASH', 5] }, ['gcash', 'qrph']],
  [
    { ...open, externalPaymentMethods: null, availableMethods: { maya: true, qrph: 'true' } },
    ['maya'],
  ],
  [{ ...open, externalPaymentMethods: [], availableMethods: { card: true } }, []],
  [{ ...open, externalPaymentMethods: 'card' }, []],
])('the configuration %p offers %p', (config, methods) => {
  expect(resolvePaymentHold(config).enabledExternalMethods).toEqual(methods);
});

it('draws a bank that it does not know as any bank', () => {
  expect([' bpi ', 'constructor', 7].map((code) => resolveBankVisual(code).code)).toEqual([
    'BPI',
    'BANK',
    'BANK',
  ]);
});
