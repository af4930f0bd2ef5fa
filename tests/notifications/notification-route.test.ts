import { QueryClient } from '@tanstack/react-query';

import { sideInUse, useProfileSwitchStore } from '@/services/account/profile-switch.store';
import { NOTICE_TYPES } from '@/services/notifications/notice-types';
import {
  notificationRouteFor,
  resolveNotificationRoute,
  resolveStaffNotificationRoute,
} from '@/services/notifications/notification-route';
import { routeOf } from '@/tests/support/app-routes';
import { fakeService } from '@/tests/support/fake-service';
import { signInAs } from '@/tests/support/signed-in';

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
  ['reschedule_requested', b, '/customer/booking/b1', '/provider/job/b1/confirm'],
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
  ['team_job_taken', b, '/staff/jobs'],
  ['anything', undefined, '/staff/jobs'],
])('a team member: %s with %j', (type, data, route) => {
  expect(resolveStaffNotificationRoute(type, data)).toBe(route);
});

describe('for somebody who is a customer and a Service Provider', () => {
  const service = fakeService();
  const profilesAre = (...types: string[]) =>
    service.on('GET', '/api/v1/account/profiles', {
      data: { profiles: types.map((profileType) => ({ profileType })) },
    });
  const routeFor = (type: string, data: Record<string, unknown>) =>
    notificationRouteFor(
      new QueryClient({ defaultOptions: { queries: { gcTime: Infinity } } }),
      type,
      data,
    );

  beforeEach(() => {
    signInAs({ role: 'provider' });
    profilesAre('customer', 'provider');
    service.on('GET', '/api/v1/bookings/own', { data: { id: 'own', customerId: 'u1' } });
    service.on('GET', '/api/v1/bookings/job', { data: { id: 'job', customerId: 'u2' } });
    service.on('GET', '/api/v1/bookings/lost', 'no-connection');
  });

  it.each<[string, Record<string, unknown>, onProviderSide: string, onCustomerSide?: string]>([
    ['new_quote', b, '/customer/booking/quotes?bookingId=b1'],
    ['job_completed', b, '/customer/booking/complete?bookingId=b1'],
    ['quote_accepted', b, '/provider/job/b1'],
    ['customer_paid', b, '/provider/job/b1'],
    ['booking_cancelled', { bookingId: 'own' }, '/customer/booking/own'],
    ['booking_cancelled', { bookingId: 'job' }, '/provider/job/job'],
    ['payment', { bookingId: 'own' }, '/customer/booking/own'],
    ['new_message', { bookingId: 'job' }, '/provider/chat/job'],
    ['new_message', { bookingId: 'lost' }, '/provider/chat/lost', '/customer/chat/lost'],
    ['dispute_update', { disputeId: 'd1' }, '/provider/dispute/d1', '/customer/dispute/d1'],
    // The side in use has no page for it.
    ['recurring_update', { recurringBookingId: 'r1' }, '/customer/recurring/r1'],
  ])('%s with %j', async (type, data, onProviderSide, onCustomerSide = onProviderSide) => {
    expect(await routeFor(type, data)).toBe(onProviderSide);
    useProfileSwitchStore.getState().comeBackTo('customer:u1');
    expect(await routeFor(type, data)).toBe(onCustomerSide);
  });

  it('goes by the kind of notice while the profiles can’t be read', async () => {
    service.on('GET', '/api/v1/account/profiles', 'no-connection');
    expect(await routeFor('new_quote', b)).toBe('/customer/booking/quotes?bookingId=b1');
    expect(service.callsTo('GET', '/api/v1/bookings/:id')).toEqual([]);
  });

  it.each<[string, Record<string, unknown>, string | null]>([
    ['provider_en_route', { bookingId: 'own' }, '/customer/booking/tracker?bookingId=own'],
    ['new_message', { bookingId: 'own' }, '/customer/chat/own'],
    ['recurring_auto_charge_failed', { recurringBookingId: 'r1' }, '/customer/recurring/r1'],
    ['job_completed', { bookingId: 'job' }, '/provider/job/job'],
    ['booking_cancelled', { bookingId: 'lost' }, '/provider/job/lost'],
    ['promo', {}, null],
  ])(
    'after an approval, which leaves only the new profile: %s with %j',
    async (type, data, page) => {
      profilesAre('provider');
      expect(await routeFor(type, data)).toBe(page);
      // It may only have arrived.
      expect(sideInUse()).toBe('provider');
    },
  );

  it('opens nothing for whoever has signed in meanwhile', async () => {
    const route = routeFor('booking_cancelled', { bookingId: 'own' });
    signInAs({ id: 'u2', role: 'customer' });
    expect(await route).toBeNull();
  });
});

// Those who are asked into a team, or were let into it, go to the team members' screens whatever they are.
it.each([
  [
    'customer',
    /^\/(home|bookings|wallet|customer|provider-onboarding|support|staff\/(invites|jobs))/,
  ],
  ['provider', /^\/(dashboard|requests|jobs|earnings|provider\/|support|staff\/(invites|jobs))/],
  ['provider_staff', /^\/(staff|support)/],
] as const)('whatever a %s is told of opens a screen of theirs', (role, own) => {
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
    .flatMap((type) =>
      data.map((named) =>
        role === 'provider_staff'
          ? resolveStaffNotificationRoute(type, named)
          : resolveNotificationRoute(type, named, role),
      ),
    )
    .filter((target) => target !== null)
    .map((target) => target.replace(/\/\([^)]*\)|\?.*/g, ''));
  const lost = targets.filter((target) => !routeOf(target) || !own.test(target));
  expect([...new Set(lost)]).toEqual([]);
});
