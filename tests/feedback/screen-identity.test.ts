import {
  allowlistedRouteQuery,
  areaForSegments,
  routePatternFromSegments,
} from '@/areas/feedback/recording/feedback-screen';
import { isScreenshotBlockedRoute } from '@/areas/feedback/recording/screenshot-blocked-routes';

it.each([
  [['customer', 'chat', '[id]'], '/customer/chat/[id]'],
  [['(tabs)', 'messages'], '/(tabs)/messages'],
  [['customer', 'booking', '3F2504E0-4f89-41d3-9a0c-0305e82c3301'], '/customer/booking/:id'],
  [
    ['job', '7', 'a12345b', 'a1234b', 'juan@mail.ph', 'x'.repeat(31)],
    '/job/:id/:id/a1234b/:id/:id',
  ],
  [['customer/search?q=maria', 'two words!', undefined, '#top'], '/customer/search/two_words_'],
  [['jos\u00e9', '👩‍🔧'], '/jos_/___'],
  [[], '/'],
  [['', '/'], '/'],
  [Array<string>(30).fill('some-page'), `${'/some-page'.repeat(20)}`],
])('names the screen %j as %s', (segments, pattern) => {
  expect(routePatternFromSegments(segments)).toBe(pattern);
});

it.each([
  ['tab=quotes&step=2', 'tab=quotes&step=2'],
  ['/requests?step=2&name=maria&tab=Quotes&tab=&tab=sent&tab=old#x=1', 'step=2&tab=sent'],
  ['=1&tab&phone=0917', null],
  ['tab=maria%20clara', null],
  [{ tab: 'sent', step: 2, view: ['a'], id: 'b' }, 'tab=sent'],
  ['', null],
  [undefined, null],
])('keeps of the query %j only %j', (query, kept) => {
  expect(allowlistedRouteQuery(query)).toBe(kept);
});

it.each([
  [['staff', 'jobs'], 'customer', 'provider'],
  [['(tabs)', 'home'], 'provider', 'customer'],
  [['support'], 'provider_staff', 'provider'],
  [['support'], 'customer', 'customer'],
  [[], undefined, 'customer'],
])('counts %j, seen as a %s, to the side "%s"', (segments, role, area) => {
  expect(areaForSegments(segments, role)).toBe(area);
});

it.each([
  '/customer/chat/[id]',
  '/customer/chat/:id',
  '/customer/chat/[bookingId]',
  'provider/messages/',
  '/provider/messages?tab=unread',
  '/auth/login',
  '/auth/prove-code',
  '/auth/anything-new',
  '/account/change-phone',
  '/account/change-email',
  '/customer/booking/checkout',
  '/customer/booking/confirm-quote',
  '/customer/booking/pay',
  '/provider/withdraw',
  '/provider/payouts',
  '/provider/payout-lock',
  '/customer/booking/tip',
  '/customer/booking/payment-failed',
  '/payment/return',
  '/provider/payout-settings',
  '  ',
  null,
])('takes no picture of %j', (route) => {
  expect(isScreenshotBlockedRoute(route)).toBe(true);
});

it.each([
  '/',
  '/(tabs)/home',
  '/provider/messages/old',
  '/provider/Messages',
  '/authors',
  '/customer/booking/:id',
])('may take a picture of %s', (route) => {
  expect(isScreenshotBlockedRoute(route)).toBe(false);
});
