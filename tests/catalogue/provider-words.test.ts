import {
  customerServiceName,
  factsLine,
  offerPrice,
  slotText,
} from '@/areas/catalogue/provider-profile/profile-words';
import { trustBadgeWord, trustCheckLines } from '@/areas/catalogue/trust-words';
import { usualReplyText } from '@/areas/catalogue/usual-reply';
import {
  customerProfileRatingLine,
  customerRating,
  customerRatingLabel,
  customerStarRatingText,
  serviceAverageRatingText,
} from '@/services/catalogue/customer-rating';
import type {
  OfferedService,
  ProviderPublicProfile,
} from '@/services/catalogue/provider-profile.service';

const NEW = 'New on Dalvenora';

test.each([
  ["the service's verdict wins", { average: 4.9, count: 40, isNew: true }, NEW],
  ['also over few ratings', { average: 4.6, count: 1, isNew: false }, '★ 4.6 · 1 review'],
  ['too few ratings', { average: 4.6, count: 2 }, NEW],
  ['just enough', { average: 4.6, count: 3 }, '★ 4.6 · 3 reviews'],
  ['an impossible average', { average: 5.7, count: '12' }, '★ 5.0 · 12 reviews'],
  ['no average', { average: 0, count: 12 }, NEW],
  ['a blank text', { average: ' ', count: 12, isNew: false }, NEW],
  ['a broken count', { average: 4.25, count: 'many', isNew: false }, '★ 4.3'],
])('a rating: %s', (_, facts, line) => {
  expect(customerProfileRatingLine(customerRating(facts))).toBe(line);
});

test('a rating in a list, and as it is read aloud', () => {
  const rating = customerRating({ average: 4.84, count: 12.9 });
  expect(customerStarRatingText(rating)).toBe('★ 4.8 (12)');
  expect(customerRatingLabel(rating)).toBe('Rated 4.8 out of 5 from 12 reviews');
  expect([4.99, 4.6, 4].map(serviceAverageRatingText)).toEqual(['★ 4.9', '★ 4.6', '★ 4.0']);
});

test('checks are told as they are, also those that are missing', () => {
  const notYet = ['NBI clearance: not yet', 'Police clearance: not yet'];
  expect(trustCheckLines(null)).toEqual([]);
  expect(trustCheckLines({ idVerified: false })).toEqual(notYet);
  expect(
    trustCheckLines({
      idVerified: true,
      nbiVerifiedUntil: '2027-03-31T00:00:00Z',
      policeVerifiedUntil: 'next year',
    }),
  ).toEqual([
    'ID checked by our team',
    'NBI clearance checked, valid until Mar 2027',
    'Police clearance checked, valid until next year',
  ]);
  expect([null, { badge: '' }, { badge: 'top' }, { badge: 'gold' }].map(trustBadgeWord)).toEqual([
    null,
    null,
    'Top Service Provider',
    'Trusted',
  ]);
  expect(['1_hour', 'constructor', undefined].map(usualReplyText)).toEqual([
    'Usually replies within 1 hour',
    null,
    null,
  ]);
});

test.each([
  ['00:00', '23:59:59', 'Open 24 hours'],
  ['00:00', '24:00', 'Open 24 hours'],
  ['08:00', '17:30', '8:00 AM – 5:30 PM'],
  ['12:15', '24:00', '12:15 PM – 12:00 AM'],
  ['noon', '25:00', 'noon – 25:00'],
])('hours from %s to %s', (startTime, endTime, text) => {
  expect(slotText({ startTime, endTime })).toBe(text);
});

test('the facts leave out what is nothing', () => {
  const facts = { totalJobs: 1, yearsExperience: 3, serviceRadiusKm: 0, sukiCount: 5 };
  const profile = { ...facts, city: 'Cebu City', province: 'Cebu' } as ProviderPublicProfile;
  expect(factsLine(profile, false)).toBe('1 job · 3 years experience · Cebu City, Cebu');
  expect(factsLine({ ...profile, province: null }, true)).toBe(
    '1 job · 3 years experience · 5 Sukis · Cebu City',
  );
});

test.each([
  [{ pricingType: 'quote', basePrice: 5000 }, 'Get a quote'],
  [{ pricingType: 'hourly', hourlyRate: 25000 }, '₱250.00/hr'],
  [{ pricingType: 'per_unit', unitPrice: 4500, unitLabel: 'kilo' }, '₱45.00/kilo'],
  [{ pricingType: 'fixed', basePrice: null }, 'Get a quote'],
  [{ pricingType: 'fixed', basePrice: 60000 }, '₱600.00'],
])('the price of %j', (service, text) => {
  expect(offerPrice(service as OfferedService)).toBe(text);
});

test('an offer of a whole category is named after what customers call it', () => {
  const service = { subcategoryName: 'Cleaning', customerLabel: ' Aircon ' } as OfferedService;
  expect(customerServiceName({ ...service, allJobs: true })).toBe('All Aircon jobs');
  expect(customerServiceName(service)).toBe('Cleaning');
});
