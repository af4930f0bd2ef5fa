import { SEEDED_ACCOUNTS } from '@/local-service/accounts';
import { manilaDay } from '@/local-service/manila';

import { localService } from './client';

const service = localService({ firstQuoteDelayMs: 20, jobStepMs: 20 });
const { customer } = SEEDED_ACCOUNTS;

it.each([
  ['at once', 'asap', undefined],
  ['in two days', 'afternoon', manilaDay(2)],
])('does a job that is wanted %s, and tells the customer of each step', async (_, window, day) => {
  const token = (await service.signIn(customer)).accessToken;
  const { data: request } = await service.call('POST', '/bookings/job-request', {
    token,
    body: await service.newRequest({ preferredWindow: window, preferredDate: day }),
  });
  const path = `/bookings/${request.id}`;
  const until = async <T>(read: () => Promise<T | undefined>): Promise<T> => {
    for (;;) {
      const found = await read();
      if (found) return found;
      await new Promise((resolve) => setTimeout(resolve, 10));
    }
  };
  const reaches = (status: string) =>
    until(async () => (await service.call('GET', path, { token })).data.status === status);

  const quote = await until(
    async () => (await service.call('GET', `${path}/quotes`, { token })).data[0],
  );
  expect(quote.earliestTimeWindow).toBe(window);
  const body = { paymentMethod: 'wallet', expectedTotalAmount: quote.quotedPrice };
  await service.call('POST', `${path}/quotes/${quote.id}/choose-and-pay`, { token, body });
  await reaches('completed_by_provider');
  const { scheduledAt, completedAt } = (await service.call('GET', path, { token })).data;
  expect(Date.parse(scheduledAt)).toBeLessThanOrEqual(Date.parse(completedAt));
  const { data: record } = await service.call('GET', `${path}/proof-summary`, { token });
  expect(record.booking.completionNotes).toBeTruthy();
  await service.call('PATCH', `${path}/status`, { token, body: { status: 'confirmed' } });
  await reaches('paid_out');

  const told = service.world.notices.filter(
    ({ accountId, data }) => accountId === customer.id && data.bookingId === request.id,
  );
  expect(told.map(({ type }) => type).reverse()).toEqual([
    'new_quote',
    'booking_confirmed',
    'provider_en_route',
    'provider_arrived',
    'job_started',
    'job_completed',
  ]);
});
