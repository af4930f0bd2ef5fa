import { switchAccountProfile } from '@/services/account/account-profiles.service';
import {
  acceptOffer,
  createChangeOrder,
  deferChangeOrderPayment,
  fileDispute,
  getChangeOrderLimits,
  getChangeOrders,
  getDisputeById,
  payChangeOrder,
  respondToChangeOrder,
  respondToDispute,
} from '@/services/bookings/booking.service';
import { deleteAvatar } from '@/services/media/uploads.service';
import {
  getNotificationPreferences,
  markAllNotificationsRead,
} from '@/services/notifications/notifications.service';
import { topUpWallet } from '@/services/payments/payments.service';
import { deleteAddress, updateAddress } from '@/services/places/saved-addresses.service';
import {
  cancelProviderServiceAreaChange,
  requestProviderServiceAreaChange,
  getApplicationAreaServices,
  getProviderApplicationAreas,
  getProviderServiceAreaState,
} from '@/services/places/service-areas.service';
import * as provider from '@/services/provider/provider-self.service';
import {
  acceptQuote,
  getConfirmPreview,
  respondToQuoteCounterOffer,
  submitQuote,
  submitQuoteCounterOffer,
  updateQuote,
  withdrawQuote,
} from '@/services/requests/job-request.service';
import { fakeService } from '@/tests/support/fake-service';

const service = fakeService();

const ID = 'a/b';
const ME = '/api/v1/providers/me';
const BOOKING = '/api/v1/bookings/a%2Fb';
const CHANGE_ORDER = '/api/v1/bookings/change-orders/a%2Fb';

/** The callers build these records; the clients pass them on as they are. */
const FIELDS = { note: 'as it came' } as never;

type Call = [call: string, send: () => Promise<unknown>, body?: unknown];

const ANSWERED: Call[] = [
  ['POST /api/v1/bookings/offers/a%2Fb/accept', () => acceptOffer(ID)],
  [`POST ${BOOKING}/change-orders`, () => createChangeOrder(ID, FIELDS), FIELDS],
  [`GET ${BOOKING}/change-order-limits`, () => getChangeOrderLimits(ID)],
  [`GET ${BOOKING}/change-orders`, () => getChangeOrders(ID)],
  [`POST ${CHANGE_ORDER}/respond`, () => respondToChangeOrder(ID, false), { approved: false }],
  [`POST ${CHANGE_ORDER}/pay-later`, () => deferChangeOrderPayment(ID)],
  [`POST ${CHANGE_ORDER}/pay`, () => payChangeOrder(ID, 'wallet'), { paymentMethod: 'wallet' }],
  ['POST /api/v1/disputes', () => fileDispute(FIELDS), FIELDS],
  ['GET /api/v1/disputes/a%2Fb', () => getDisputeById(ID)],
  [
    'POST /api/v1/disputes/a%2Fb/provider-response',
    () => respondToDispute(ID, { response: 'It was dry', action: 'contest' }),
    { response: 'It was dry', action: 'contest' },
  ],

  [`GET ${BOOKING}/quotes/q%2F1/confirm-preview`, () => getConfirmPreview(ID, 'q/1')],
  [`POST ${BOOKING}/quotes/q%2F1/accept`, () => acceptQuote(ID, 'q/1'), {}],
  [
    `POST ${BOOKING}/quotes/q%2F1/counter-offer`,
    () => submitQuoteCounterOffer(ID, 'q/1', FIELDS),
    FIELDS,
  ],
  [`POST ${BOOKING}/quotes`, () => submitQuote(ID, FIELDS), FIELDS],
  [`PUT ${ME}/quotes/a%2Fb`, () => updateQuote(ID, FIELDS), FIELDS],
  [`POST ${BOOKING}/quotes/q%2F1/withdraw`, () => withdrawQuote(ID, 'q/1'), {}],
  [
    `POST ${ME}/quotes/a%2Fb/counter-offer/respond`,
    () => respondToQuoteCounterOffer(ID, { action: 'accept' }),
    { action: 'accept' },
  ],

  [`GET ${ME}`, () => provider.getMyProfile()],
  [`PATCH ${ME}`, () => provider.updateMyProfile({ bio: 'Hi' }), { bio: 'Hi' }],
  [`GET ${ME}/account-state`, () => provider.getMyAccountState()],
  [`POST ${ME}/availability`, () => provider.setAvailability(true), { isAvailable: true }],
  [`GET ${ME}/services/context`, () => provider.getMyServicesContext()],
  [`GET ${ME}/services`, () => provider.getMyServices()],
  [`POST ${ME}/services`, () => provider.addService('s1'), { subcategoryId: 's1' }],
  [`POST ${ME}/services`, () => provider.addCategoryService('c1'), { categoryId: 'c1' }],
  [`GET ${ME}/schedule`, () => provider.getMySchedule()],
  [`PUT ${ME}/schedule`, () => provider.setMySchedule(FIELDS), { schedule: FIELDS }],
  [`POST ${ME}/availability/overrides`, () => provider.addAvailabilityOverride(FIELDS), FIELDS],
  [`GET ${ME}/calendar`, () => provider.getCalendarData('2026-01-01', '2026-01-31')],
  [`GET ${ME}/portfolio`, () => provider.getMyPortfolio()],
  [`POST ${ME}/portfolio`, () => provider.addPortfolioItem(FIELDS), FIELDS],
  [
    `PATCH ${ME}/portfolio/a%2Fb`,
    () => provider.updatePortfolioItem(ID, { caption: 'Tap' }),
    { caption: 'Tap' },
  ],
  [`GET ${ME}/work-photos-status`, () => provider.getWorkPhotosStatus()],
  [`GET ${ME}/certifications`, () => provider.getMyCertifications()],
  [`POST ${ME}/certifications`, () => provider.addCertification(FIELDS), FIELDS],
  [`PATCH ${ME}/certifications/a%2Fb`, () => provider.updateCertification(ID, FIELDS), FIELDS],
  [`GET ${ME}/tier-progression`, () => provider.getTierProgression()],
  [`POST ${ME}/service-area/change`, () => requestProviderServiceAreaChange(FIELDS), FIELDS],
  [`POST ${ME}/service-area/change/cancel`, () => cancelProviderServiceAreaChange()],

  [
    'POST /api/v1/wallet/top-up',
    () => topUpWallet(50000, 'gcash', { returnTo: 'app' }),
    { amount: 50000, paymentMethod: 'gcash', returnTo: 'app' },
  ],
];

const ADDRESS = {
  ...{ label: 'Home', fullAddress: '12 Elias Angeles', barangay: 'Dinaga', city: 'Naga' },
  ...{ province: 'Camarines Sur', notes: 'Green gate', isDefault: false },
  ...{ latitude: null, longitude: null },
};

const UNANSWERED: Call[] = [
  [`DELETE ${ME}/services/by-id/a%2Fb`, () => provider.removeServiceById(ID)],
  [`DELETE ${ME}/services/a%2Fb`, () => provider.removeService(ID)],
  [
    'POST /api/v1/reviews/a%2Fb/response',
    () => provider.replyToReview(ID, 'Thank you'),
    { response: 'Thank you' },
  ],
  [`DELETE ${ME}/availability/overrides/a%2Fb`, () => provider.removeAvailabilityOverride(ID)],
  [`DELETE ${ME}/portfolio/a%2Fb`, () => provider.removePortfolioItem(ID)],
  [`DELETE ${ME}/certifications/a%2Fb`, () => provider.removeCertification(ID)],
  ['DELETE /api/v1/addresses/a%2Fb', () => deleteAddress(ID)],
  ['DELETE /api/v1/account/avatar', () => deleteAvatar()],
];

/** Has what each kind of record can't do without. */
const RECORD = {
  id: 'x',
  rating: 5,
  dayOfWeek: 1,
  totalAmount: 100,
  quotedPrice: 100,
  photoCount: 1,
  minRequired: 3,
  provider: { id: 'x' },
};
const LISTS = /^GET .*(change-orders|services|schedule|portfolio|certifications)$/;

async function check([call, send, body]: Call, data: unknown = RECORD) {
  const [method = '', path = ''] = call.split(' ');
  service.on(method, path, { data });
  const result = await send();
  expect(service.calls.map((made) => made.body)).toEqual([body]);
  return result;
}

it.each(ANSWERED)('%s brings its answer', async (...call) => {
  const answer = LISTS.test(call[0]) ? [RECORD] : RECORD;
  await expect(check(call, answer)).resolves.toMatchObject(answer);
});

it.each(UNANSWERED)('%s brings nothing', async (...call) => {
  await expect(check(call)).resolves.toBeUndefined();
});

const market = { id: 'm1', name: 'Metro Cebu', centerLat: 10.3, centerLng: 123.9 };

const TRUST = { level: 'top', id: { state: 'verified' }, nbi: { state: 'expired' } };

it.each<[...Call, data: unknown, result: unknown]>([
  [
    `GET ${ME}/trust`,
    () => provider.getMyTrust(),
    undefined,
    TRUST,
    expect.objectContaining({ id: { state: 'verified' } }),
  ],
  [
    `GET ${ME}/availability/status`,
    () => provider.getAvailabilityStatus(),
    undefined,
    { isAvailable: true },
    true,
  ],
  [
    'POST /api/v1/notifications/read-all',
    () => markAllNotificationsRead(),
    undefined,
    { markedRead: 3 },
    3,
  ],
  [
    'GET /api/v1/notifications/preferences',
    () => getNotificationPreferences(),
    undefined,
    { messages: false, reminders: 'yes' },
    expect.objectContaining({ messages: false, reminders: true }),
  ],
  [
    'PATCH /api/v1/addresses/a%2Fb',
    () => updateAddress({ ...ADDRESS, id: ID }, { ...ADDRESS, notes: null }),
    { notes: null },
    { id: 'x', city: 'Naga' },
    expect.objectContaining({ id: 'x', city: 'Naga', notes: null }),
  ],
  [
    'GET /api/v1/service-areas/provider-markets',
    () => getProviderApplicationAreas(),
    undefined,
    [market, { id: 'm2' }],
    [expect.objectContaining(market)],
  ],
  [
    'GET /api/v1/providers/application/area-services',
    () => getApplicationAreaServices('m1', ['c1', 'c2']),
    undefined,
    [{ categoryId: 'c1', status: 'closed' }, { categoryId: 'c2' }],
    [{ categoryId: 'c1', name: '', status: 'closed' }],
  ],
  [
    `GET ${ME}/service-area`,
    () => getProviderServiceAreaState(),
    undefined,
    { currentArea: market, currentRadiusKm: 'far' },
    expect.objectContaining({
      currentArea: expect.objectContaining(market),
      currentRadiusKm: null,
    }),
  ],
  [
    'POST /api/v1/account/profiles/switch',
    () => switchAccountProfile('provider'),
    { profileType: 'provider' },
    { profiles: 'none' },
    null,
  ],
  [
    `GET ${ME}/reviews`,
    () => provider.getMyReviews(2),
    undefined,
    [RECORD, { id: 'without a rating' }],
    { reviews: [RECORD], summary: undefined, page: 2, totalPages: 0 },
  ],
])('%s is read with care', async (call, send, body, data, result) => {
  const [method = '', path = ''] = call.split(' ');
  service.on(method, path, { data });
  await expect(send()).resolves.toEqual(result);
  expect(service.calls[0]?.body).toEqual(body);
});
