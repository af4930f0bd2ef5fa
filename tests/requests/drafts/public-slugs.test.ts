import {
  canonicalServiceSlug,
  parseWebsiteEntry,
  publicDirectoryId,
  resolveCatalogServiceSlug,
  selectAreaContinuation,
  type WebsiteSelection,
} from '@/utils/public-slug-rules';

const CEBU = '0b9f1c2e-1111-4222-8333-444455556666';
const AREA = '1b9f1c2e-1111-4222-8333-444455556666';

it.each([
  ['aircon-servicing', 'aircon'],
  ['aircon-cleaning', 'aircon-cleaning'],
  ['Aircon', null],
  ['aircon-', null],
  ['air--con', null],
  ['a'.repeat(101), null],
  [undefined, null],
])('the service name %s is %s', (text, slug) => {
  expect(canonicalServiceSlug(text)).toBe(slug);
});

it('finds a service under its other name only where the catalogue lacks the first', () => {
  expect(resolveCatalogServiceSlug('aircon-cleaning', ['aircon'])).toBe('aircon');
  expect(resolveCatalogServiceSlug('aircon-cleaning', ['aircon', 'aircon-cleaning'])).toBe(
    'aircon-cleaning',
  );
  expect(resolveCatalogServiceSlug('aircon-cleaning', [])).toBe('aircon-cleaning');
});

it('reads the address of the website', () => {
  expect(publicDirectoryId(`{${CEBU}}`)).toBeNull();
  expect(
    parseWebsiteEntry('provider', 'deep-cleaning', `#localityId=${CEBU.toUpperCase()}`),
  ).toEqual({
    role: 'provider',
    serviceSlug: 'cleaning',
    localityId: CEBU,
  });
  expect(parseWebsiteEntry('admin', null, `#localityId=${CEBU}&localityId=${AREA}`)).toEqual({
    role: 'customer',
    serviceSlug: null,
    localityId: null,
  });
});

describe('after the area check', () => {
  const customer: WebsiteSelection = { role: 'customer', localityId: CEBU, serviceSlug: 'aircon' };
  const open = {
    role: 'customer',
    place: { id: CEBU.toUpperCase() },
    next: 'check_address',
    areaStatus: 'open',
    serviceStatus: 'eligible_to_check',
    waitlistEnabled: false,
    areaId: null as string | null,
  };
  const provider = { ...customer, role: 'provider' as const };
  const recruiting = {
    ...open,
    role: 'provider',
    next: 'start_application',
    areaStatus: 'recruiting',
    areaId: AREA,
  };
  const soon = { ...open, areaStatus: 'coming_soon', next: 'waitlist', waitlistEnabled: true };

  it.each([
    ['a customer goes on', customer, open, { next: 'continue', areaId: null }],
    ['a Service Provider goes on', provider, recruiting, { next: 'continue', areaId: AREA }],
    [
      'a Service Provider needs an area',
      provider,
      { ...recruiting, areaId: null },
      { next: 'review' },
    ],
    [
      'a customer has nothing to do where only recruiting goes on',
      customer,
      { ...open, areaStatus: 'recruiting' },
      { next: 'review' },
    ],
    ['a place that comes soon has a list', customer, soon, { next: 'waitlist' }],
    ['its list may be closed', customer, { ...soon, waitlistEnabled: false }, { next: 'review' }],
    [
      'another place answers nothing',
      customer,
      { ...open, place: { id: AREA } },
      { next: 'review' },
    ],
    ['another role answers nothing', provider, open, { next: 'review' }],
    [
      'a service that was not asked about',
      { ...customer, serviceSlug: null },
      open,
      { next: 'review' },
    ],
  ])('%s', (_what, entry, preview, continuation) => {
    expect(selectAreaContinuation(entry, preview)).toEqual(continuation);
  });
});
