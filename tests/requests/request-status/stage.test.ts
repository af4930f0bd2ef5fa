import { stageCopy, standingOf } from '@/areas/requests/request-status/stage';
import type { RequestStatus } from '@/services/requests/job-request.types';

const status = (fields: Partial<RequestStatus>): RequestStatus => ({
  stage: 'waiting',
  status: 'requested',
  round: 1,
  notifiedProviderCount: 3,
  maxOpenQuotes: 3,
  ...fields,
});

const standing = (fields: Partial<RequestStatus>, paymentRefused = false) =>
  standingOf({
    status: status(fields),
    booking: null,
    hasProvider: false,
    payBy: '2026-02-02T10:00:00Z',
    paymentRefused,
    now: Date.parse('2026-02-02T09:00:00Z'),
  });

it.each<[string, string, Partial<RequestStatus>]>([
  ['We sent your request to 3 local Service Providers', 'You can get up to 3 quotes.', {}],
  [
    'We sent your request to 1 local Service Provider',
    "We'll tell you when a quote comes in.",
    { notifiedProviderCount: 1, maxOpenQuotes: 1 },
  ],
  [
    'Your request is open to local Service Providers',
    'You can get up to 3 quotes.',
    { notifiedProviderCount: null },
  ],
  [
    'Still looking for a Service Provider',
    'Sent to 3 local Service Providers; you can wait, change the request or cancel it.',
    { stillLooking: true },
  ],
  [
    'We are looking for more Service Providers',
    "We'll tell you when a quote comes in.",
    { stage: 'no_pros', round: 2, notifiedProviderCount: 0 },
  ],
  [
    'Looking for a Service Provider',
    'None offers this service near you yet.',
    { stage: 'no_pros', stillLooking: true },
  ],
  [
    'You have 3 quotes',
    'Check the price and time, then choose or decline.',
    { stage: 'quote_ready', openQuoteCount: 3 },
  ],
  [
    'You have a quote',
    'Check the price and time, then choose or decline.',
    { stage: 'quote_ready', openQuoteCount: 1 },
  ],
  ['Your booking is confirmed', 'The Service Provider has the job.', { stage: 'booked' }],
  ['This request is closed', '', { stage: 'closed' }],
])('says "%s"', (title, body, fields) => {
  expect(standing(fields).copy).toEqual({ title, body });
});

it('says of an unpaid booking what can still be done', () => {
  const titles = (['attempted', 'time_passed', 'needs_check', 'pay'] as const).map(
    (payState) => stageCopy(status({}), 'payment_pending', payState).title,
  );
  expect(titles).toEqual([
    'This booking already has a payment attempt',
    'The job time has passed',
    'The job time has passed',
    'Pay to confirm your booking',
  ]);
});

it('sends the customer to help once a payment was tried, unless the request is over', () => {
  expect(standing({}, true)).toMatchObject({
    needsPaymentHelp: true,
    canCancelRequest: false,
    copy: { title: 'This booking already has a payment attempt' },
  });
  expect(standing({ stage: 'closed', status: 'cancelled_by_customer' }, true)).toMatchObject({
    needsPaymentHelp: false,
    copy: { title: 'This request is closed' },
  });
});
