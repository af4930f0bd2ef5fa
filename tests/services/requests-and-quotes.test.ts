import {
  changeRequest,
  chooseAndPayQuote,
  declineQuote,
  getBookingQuotes,
  getInvitedProviders,
  getMyQuotes,
  getMyQuoteStatuses,
  getProviderJobRequest,
  getProviderJobRequests,
  getProviderRequestSummary,
  getRequestStatus,
  passJobRequest,
} from '@/services/requests/job-request.service';
import { fakeService } from '@/tests/support/fake-service';

const service = fakeService();

it('asks for the very booking that it was given, and never for another address', async () => {
  service.on('GET', '/api/v1/bookings/:id/request-status', { data: { stage: 'waiting' } });
  await expect(getRequestStatus('a/b c')).resolves.toEqual({ stage: 'waiting' });
  expect(service.calls[0]?.path).toBe('/api/v1/bookings/a%2Fb%20c/request-status');

  await expect(getRequestStatus('..')).rejects.toThrow();
  await expect(getBookingQuotes('')).rejects.toThrow();
  expect(service.calls).toHaveLength(1);
});

it.each([{ data: {} }, { data: null }, { raw: '' }])('reads %j as no quotes', async (answer) => {
  service.on('GET', '/api/v1/bookings/:id/quotes', answer);
  await expect(getBookingQuotes('b1')).resolves.toEqual([]);
});

it('lets the invited Service Providers fail quietly', async () => {
  service.on('GET', '/api/v1/bookings/:id/invited-providers', 'no-connection');
  await expect(getInvitedProviders('b1')).resolves.toEqual([]);
  service.on('GET', '/api/v1/bookings/:id/invited-providers', { status: 500 });
  await expect(getInvitedProviders('b1')).resolves.toEqual([]);
});

it('sends only what was said', async () => {
  service.on('POST', '/api/v1/bookings/:id/quotes/:quote/decline', { data: {} });
  service.on('POST', '/api/v1/bookings/:id/quotes/:quote/choose-and-pay', { data: {} });
  service.on('POST', '/api/v1/providers/me/job-requests/:id/pass', { data: {} });
  await declineQuote('b1', 'q1', { reason: 'timing', note: '  ' });
  await declineQuote('b1', 'q1', { reason: 'other', note: ' far ' });
  await passJobRequest('b1');
  await chooseAndPayQuote('b1', 'q1', 123450);
  expect(service.calls.map(({ body }) => body)).toEqual([
    { reason: 'timing' },
    { reason: 'other', note: 'far' },
    {},
    { paymentMethod: 'wallet', expectedTotalAmount: 123450 },
  ]);
});

describe('changing a request', () => {
  it('gives back exactly what the service carried over', async () => {
    service.on('POST', '/api/v1/bookings/:id/change-request', {
      data: { replayed: 'yes', budgetMin: null, other: 1 },
    });
    await expect(changeRequest('b1')).resolves.toStrictEqual({ replayed: false, budgetMin: null });
  });

  it('cancels the request in the older way where the service knows no other', async () => {
    service.on('POST', '/api/v1/bookings/:id/change-request', { status: 404, raw: '<html>' });
    service.on('PATCH', '/api/v1/bookings/:id/status', { data: {} });
    await expect(changeRequest('b1')).resolves.toStrictEqual({ replayed: false });
    expect(service.calls[1]?.body).toEqual({ status: 'cancelled_by_customer' });
  });

  it.each([
    [404, 'BOOKING_NOT_FOUND'],
    [500, undefined],
  ])('cancels nothing after a %i with the code %s', async (status, code) => {
    service.on('POST', '/api/v1/bookings/:id/change-request', { status, error: { code } });
    await expect(changeRequest('b1')).rejects.toMatchObject({ status });
    expect(service.calls).toHaveLength(1);
  });
});

describe('pages and counts', () => {
  it('read a page of leads, which comes without an envelope', async () => {
    service.on('GET', '/api/v1/providers/me/job-requests', { raw: { requests: null, total: 0 } });
    await expect(getProviderJobRequests(3, 20)).resolves.toEqual({
      requests: [],
      total: 0,
      page: 3,
      pageSize: 20,
    });
    expect(service.calls[0]?.query).toEqual({ page: '3', pageSize: '20' });
  });

  it('count the quotes themselves when the service does not', async () => {
    service.on('GET', '/api/v1/providers/me/quotes', {
      data: [{ quoteId: '1' }, null, { quoteId: '2' }],
    });
    await expect(getMyQuotes()).resolves.toMatchObject({
      quotes: [{ quoteId: '1' }, { quoteId: '2' }],
      total: 2,
      page: 1,
    });
  });

  it.each([
    [
      { openCount: 2.7, unseenCount: -1, quotesWaitingCount: '3', isAvailable: null },
      { openCount: 2, unseenCount: 0, quotesWaitingCount: 0, isAvailable: true },
    ],
    [undefined, { openCount: 0, unseenCount: 0, quotesWaitingCount: 0, isAvailable: true }],
    [
      { openCount: 1, isAvailable: false, dispatchFairness: { explanation: 'Fine.' } },
      {
        openCount: 1,
        unseenCount: 0,
        quotesWaitingCount: 0,
        isAvailable: false,
        dispatchFairness: { explanation: 'Fine.' },
      },
    ],
  ])('read the summary %j', async (data, summary) => {
    service.on('GET', '/api/v1/providers/me/job-requests/summary', { data });
    await expect(getProviderRequestSummary()).resolves.toStrictEqual(summary);
  });
});

it('never repeats a quick check after a refused token, and gives it up with its screen', async () => {
  service.storeSession({ id: 'u1' });
  service.on('GET', '/api/v1/providers/me/job-requests/:id', { status: 401, error: {} });
  await expect(
    getProviderJobRequest('b1', { signal: new AbortController().signal }),
  ).rejects.toMatchObject({ status: 401 });
  expect(service.calls).toHaveLength(1);

  service.on('POST', '/api/v1/providers/me/quotes/status', 'no-answer');
  const screen = new AbortController();
  const check = getMyQuoteStatuses(['q1'], screen.signal);
  screen.abort();
  await expect(check).rejects.toBeDefined();
});
