import { buildRoute, requestRoute, Routes } from '@/constants/routes';
import { routeOf } from '@/tests/support/app-routes';
import { canonicalRouteUuid, routeParamValue } from '@/utils/route-params';

const allPaths = Object.values(Routes).flatMap((entry) =>
  typeof entry === 'string' ? [entry] : Object.values(entry),
);

test('every path leads to a screen', () => {
  const missing = allPaths.filter((route) => !routeOf(route.replace(/\/\([^)]*\)|\?.*/g, '')));
  expect(missing).toEqual([]);
});

test('a parameter is escaped, so that it stays one segment', () => {
  expect(buildRoute(Routes.CUSTOMER.BOOKING_DETAIL, { id: 'a b/c?[id]$&' })).toBe(
    '/customer/booking/a%20b%2Fc%3F%5Bid%5D%24%26',
  );
  expect(buildRoute(Routes.PROVIDER.JOB_QUOTE, { id: 7, other: 'x' })).toBe(
    '/provider/job/7/quote',
  );
  expect(buildRoute(Routes.PROVIDER.MY_QUOTES)).toBe('/(provider-tabs)/requests?tab=quotes');
});

test('a path with a parameter left open is refused', () => {
  expect(() => buildRoute(Routes.CUSTOMER.BUSINESS_INVOICE_DETAIL, { id: '1' })).toThrow(
    'buildRoute: template "/customer/business/[id]/invoices/[invoiceId]" missing params [invoiceId]',
  );
});

test.each([
  [' aircon-cleaning ', '/request?service=aircon-cleaning'],
  ['a'.repeat(100), `/request?service=${'a'.repeat(100)}`],
  ['a'.repeat(101), '/request'],
  ['Aircon', '/request'],
  ['a--b', '/request'],
  ['-a', '/request'],
  [5, '/request'],
  [undefined, '/request'],
])('the request form for the service %p opens at %s', (slug, route) => {
  expect(requestRoute(slug)).toBe(route);
});

test('only a single UUID counts as a record id', () => {
  const id = '0F8FAD5B-D9CB-469F-A165-70867728950E';
  expect(canonicalRouteUuid(` ${id} `)).toBe(id.toLowerCase());
  for (const odd of [id.replaceAll('-', ''), `{${id}}`, [id], undefined])
    expect(canonicalRouteUuid(odd)).toBe('');
  expect(routeParamValue(' x ')).toBe('x');
  expect(routeParamValue(['x'])).toBe('');
});
