import { SEEDED_ACCOUNTS } from '@/local-service/accounts';

import { localService } from './client';

const service = localService({ firstQuoteDelayMs: 20, secondQuoteDelayMs: 60_000 });
const { customer, provider } = SEEDED_ACCOUNTS;

let token: string;
beforeAll(async () => {
  token = (await service.signIn(customer)).accessToken;
});

async function quoteOn(bookingId: string) {
  for (;;) {
    const { data } = await service.call('GET', `/bookings/${bookingId}/quotes`, { token });
    if (data[0]) return data[0];
    await new Promise((resolve) => setTimeout(resolve, 10));
  }
}

it('makes one request of a send whose answer was lost and that came again', async () => {
  const body = await service.newRequest();
  const path = '/bookings/job-request';
  await service.control('next', {
    method: 'POST',
    path: `/api/v1${path}`,
    answer: { lost: true },
  });
  await expect(service.call('POST', path, { token, body })).rejects.toThrow();
  const { data } = await service.call('POST', path, { token, body });

  const list = await service.call('GET', '/bookings?status=active', { token });
  const sent = list.data.filter((booking: { status: string }) => booking.status !== 'paid');
  expect(sent.map((booking: { id: string }) => booking.id)).toEqual([data.id]);
});

it('takes the money for a quote once, and moves the job along its road only', async () => {
  const request = await service.call('POST', '/bookings/job-request', {
    token,
    body: await service.newRequest(),
  });
  const bookingId: string = request.data.id;
  const quote = await quoteOn(bookingId);
  const wallet = async () =>
    (await service.call('GET', '/wallet', { token })).data.availableBalance;
  const before = await wallet();
  const pay = (expectedTotalAmount: number) =>
    service.call('POST', `/bookings/${bookingId}/quotes/${quote.id}/choose-and-pay`, {
      token,
      body: { paymentMethod: 'wallet', expectedTotalAmount },
    });
  expect((await pay(quote.quotedPrice - 100)).error?.code).toBe('QUOTE_TOTAL_CHANGED');
  expect((await pay(quote.quotedPrice)).data).toMatchObject({
    replayed: false,
    bookingStatus: 'paid',
  });
  expect((await pay(quote.quotedPrice)).data).toMatchObject({ replayed: true });
  expect(await wallet()).toBe(before - quote.quotedPrice);

  const confirm = { token, body: { status: 'confirmed' } };
  const early = await service.call('PATCH', `/bookings/${bookingId}/status`, confirm);
  expect(early.error?.code).toBe('booking_status_changed');
});

it('shows a booking to its own people only', async () => {
  const request = await service.call('POST', '/bookings/job-request', {
    token,
    body: await service.newRequest(),
  });
  const stranger = (await service.signIn(provider)).accessToken;
  for (const path of ['', '/request-status', '/quotes', '/invited-providers']) {
    const answer = await service.call('GET', `/bookings/${request.data.id}${path}`, {
      token: stranger,
    });
    expect(answer.status).toBe(404);
  }
});
