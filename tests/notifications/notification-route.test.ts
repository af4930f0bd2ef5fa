import { useProfileSwitchStore } from '@/services/account/profile-switch.store';
import { NOTICE_TYPES } from '@/services/notifications/notice-types';
import {
  notificationRouteFor,
  resolveNotificationRoute,
  resolveStaffNotificationRoute,
} from '@/services/notifications/notification-route';
import { routeOf } from '@/tests/support/app-routes';

const QUOTE = 'A1B2C3D4-0000-4000-8000-00000000000F';
const b = { bookingId: 'b1' };

it.each<[string, Record<string, unknown>, string | null, string | null]>([
  // type, data, for a customer, for a Service Provider
  ['support_update', { ...b, ticketId: 't1' }, '/support/t1', '/support/t1'],
  ['support_update', b, '/customer/booking/b1', '/provider/job/b1'],
  ['team_invite', {}, '/staff/invites', '/staff/invites'],
  ['team_member_left', b, null, '/provider/team'],
  ['team_member_approved', {}, '/staff/jobs', '/staff/jobs'],
  ['provider_approved', {}, '/provider-onboarding/review-pending', '/(provider-tabs)/dashboard'],
  ['provider_rejected', {}, '/provider-onboarding/review-pending', '/provider/account-management'],
  ['consent_update', b, '/customer/data-rights', null],
  ['new_message', { ...b, disputeId: 'd1' }, '/customer/dispute/d1', '/provider/dispute/d1'],
  [
    'new_message',
    { ...b, providerUserId: 'u 1' },
    '/customer/chat/b1?provider=u%201',
    '/provider/chat/b1',
  ],
  ['new_message', { bookingId: '' }, null, null],
  ['quote_counter_offer', b, '/customer/booking/b1', '/provider/job/b1/quote'],
  ['new_job_request', {}, null, '/(provider-tabs)/requests'],
  [
    'new_quote',
    { ...b, quoteId: QUOTE },
    `/customer/booking/quotes?bookingId=b1&quoteId=${QUOTE.toLowerCase()}`,
    '/provider/job/b1',
  ],
  [
    'quote_updated',
    { ...b, quoteId: 'q1' },
    '/customer/booking/quotes?bookingId=b1',
    '/provider/job/b1',
  ],
  [
    'change_order_created',
    { bookingId: '../b?1', changeOrderId: QUOTE },
    `/customer/booking/change-order?bookingId=..%2Fb%3F1&changeOrderId=${QUOTE.toLowerCase()}`,
    '/provider/job/..%2Fb%3F1',
  ],
  [
    'quote_expired',
    b,
    '/customer/booking/request-status?bookingId=b1',
    '/(provider-tabs)/requests?tab=quotes',
  ],
  ['refund_processed', { ...b, walletRefund: 'true' }, '/(tabs)/wallet', '/provider/job/b1'],
  ['refund_processed', b, '/customer/booking/b1', '/provider/job/b1'],
  ['job_completed', b, '/customer/booking/complete?bookingId=b1', '/provider/job/b1'],
  ['job_completed', {}, '/(tabs)/bookings', null],
  ['provider_arrived', b, '/customer/booking/tracker?bookingId=b1', '/provider/job/b1'],
  ['payment_released', b, '/customer/booking/b1', '/(provider-tabs)/earnings'],
  ['payment_released', {}, '/(tabs)/wallet', '/(provider-tabs)/earnings'],
  [
    'recurring_update',
    { recurringBookingId: 'r1', providerId: 'p1' },
    '/customer/recurring/r1',
    null,
  ],
  ['promo', { providerId: 'p1' }, '/customer/provider/p1', null],
  ['payout_security', { payoutId: 'x' }, null, '/provider/payout-settings'],
  [
    'payout_security',
    { notMeAction: true, payoutId: 'x' },
    null,
    '/provider/payout-lock?payoutId=x',
  ],
  [
    'payout_security',
    { notMeAction: true, payoutId: 'x', destinationId: 'd' },
    null,
    '/provider/payout-lock?destinationId=d',
  ],
  ['constructor', {}, null, null],
])('%s with %j', (type, data, customer, provider) => {
  expect(resolveNotificationRoute(type, data, 'customer')).toBe(customer);
  expect(resolveNotificationRoute(type, data, 'provider')).toBe(provider);
});

it.each([
  ['team_invite', b, '/staff/invites'],
  ['support_update', { ticketId: 't1' }, '/support/t1'],
  ['team_job_assigned', b, '/staff/job/b1'],
  ['anything', undefined, '/staff/jobs'],
])('a team member: %s with %j', (type, data, route) => {
  expect(resolveStaffNotificationRoute(type, data)).toBe(route);
});

it('opens the other profile of an account while that is in use, for what only that one hears of', () => {
  const open = () =>
    ['new_quote', 'new_job_request', 'booking_confirmed'].map((type) =>
      notificationRouteFor('provider', type, b),
    );
  const own = ['/provider/job/b1', '/provider/job/b1/quote', '/provider/job/b1'];
  expect(open()).toEqual(own);
  useProfileSwitchStore.setState({ activeProfileId: 'customer:u1' });
  expect(open()).toEqual(['/customer/booking/quotes?bookingId=b1', ...own.slice(1)]);
  useProfileSwitchStore.getState().reset();
});

// Those who are asked into a team, or were let into it, go to the team members' screens whatever they are.
it.each([
  [
    'customer',
    /^\/(home|bookings|wallet|customer|provider-onboarding|support|staff\/(invites|jobs))/,
  ],
  ['provider', /^\/(dashboard|requests|jobs|earnings|provider\/|support|staff\/(invites|jobs))/],
  ['provider_staff', /^\/(staff|support)/],
])('whatever a %s is told of opens a screen of theirs', (role, own) => {
  const data = [
    {},
    b,
    { ...b, quoteId: QUOTE, changeOrderId: QUOTE, providerUserId: 'u1', walletRefund: true },
    { disputeId: 'd1' },
    { ticketId: 't1' },
    { recurringBookingId: 'r1' },
    { providerId: 'p1' },
    { payoutId: 'x', notMeAction: true },
  ];
  const targets = [...NOTICE_TYPES, 'unknown']
    .flatMap((type) => data.map((named) => notificationRouteFor(role, type, named)))
    .filter((target) => target !== null)
    .map((target) => target.replace(/\/\([^)]*\)|\?.*/g, ''));
  const lost = targets.filter((target) => !routeOf(target) || !own.test(target));
  expect([...new Set(lost)]).toEqual([]);
});
