import {
  columnsFor,
  sortOptions,
  sortQuotes,
  type SortKey,
} from '@/areas/quotes/quote-list/arrange-quotes';
import {
  counterOfferOf,
  dayLabel,
  offeredDays,
  suggestedPesos,
} from '@/areas/quotes/quote-list/counter-offer';
import {
  budgetComparisonText,
  cardSpoken,
  counterOfferTag,
  pastWorkPhotos,
  providerFacts,
} from '@/areas/quotes/quote-list/quote-card-words';
import { availableFromLine } from '@/areas/quotes/confirm-quote/words';
import { lineItemLabel } from '@/areas/quotes/QuoteLines';
import { policyToConfirmSummary } from '@/services/bookings/cancellation-policy.service';
import { isQuoteLive } from '@/services/quotes/quote-state';
import { type Quote, quoteRecord } from '@/services/quotes/quote.types';
import { DEFAULT_TIME_WINDOWS } from '@/services/requests/time-windows';
import { quote } from '@/tests/requests/request-status/request';

const NOW = Date.parse('2026-01-05T04:00:00Z'); // noon in Manila

it.each([
  ['submitted', '2026-01-05T04:00:01Z', true],
  ['submitted', '2026-01-05T04:00:00Z', false],
  ['submitted', 'soon', false],
  ['submitted', null, false],
  ['accepted', '2026-01-06T04:00:00Z', false],
])('a quote that is %s until %s can be answered: %s', (status, expiresAt, live) => {
  expect(isQuoteLive({ status, expiresAt } as Quote, NOW)).toBe(live);
});

describe('comparing', () => {
  const from = (id: string, fields: Partial<Quote>) => quote({ id, ...fields });
  const quotes = [
    from('new', { quotedPrice: 3, distanceKm: null, provider: { isNew: true, ratingAverage: 5 } }),
    from('few', {
      quotedPrice: 2,
      distanceKm: 9,
      provider: { ratingAverage: 4.2, ratingCount: 3 },
    }),
    from('far', { quotedPrice: 2, provider: { ratingAverage: 4.1 } }),
    from('many', {
      quotedPrice: 1,
      distanceKm: 2,
      provider: { ratingAverage: 4.2, ratingCount: 8 },
    }),
    from('nobody', { quotedPrice: 4, provider: null }),
  ];

  it.each<[SortKey, string]>([
    ['', 'new few far many nobody'],
    ['price', 'many few far new nobody'],
    ['rating', 'many few far new nobody'],
    ['distance', 'many few new far nobody'],
  ])('by "%s" gives %s', (key, ids) => {
    expect(sortQuotes(quotes, key).map(({ id }) => id)).toEqual(ids.split(' '));
  });

  it('offers the nearest only where every distance is known, and nothing for one quote', () => {
    const near = quotes.filter(({ distanceKm }) => distanceKm);
    const offered = (list: Quote[]) => sortOptions(list).map(({ value }) => value);
    expect(offered(near)).toEqual(['price', 'rating', 'distance']);
    expect(offered(quotes)).toEqual(['price', 'rating']);
    expect(offered(near.slice(1))).toEqual([]);
  });

  it('puts as many beside each other as there is room for', () => {
    const widths = [739, 740, 1119, 1120];
    expect(widths.map((width) => columnsFor(width, 3))).toEqual([1, 2, 2, 3]);
    expect(widths.map((width) => columnsFor(width, 2))).toEqual([1, 2, 2, 2]);
  });
});

describe('a card says', () => {
  it.each([
    [{ revisionCount: 2, previousPrice: 180_000 }, ', updated from ₱1,800.00'],
    [{ revisionCount: 1, previousPrice: 150_000 }, ''],
    [{ revisionCount: 0, previousPrice: 180_000 }, ''],
  ])('with %j whether the price was changed', (fields, change) => {
    expect(cardSpoken(quote(fields))).toBe(`Quote from Grace Alcantara for ₱1,500.00${change}`);
  });

  it('how the price stands against the budget', () => {
    const words = (budget: Quote['budget']) => budgetComparisonText({ budget });
    expect(words({ kind: 'above', aboveBy: 50_000 })).toBe('₱500.00 above your budget');
    expect(words({ kind: 'within' })).toBe('Within your budget');
    expect(words({ kind: 'no_budget' })).toBeNull();
  });

  it('what became of an offer, and what is known of the Service Provider', () => {
    const offer = { status: 'pending', proposedAmount: 90_000 } as const;
    expect(counterOfferTag({ latestCounterOffer: offer })?.label).toBe(
      'Counter-offer sent: ₱900.00',
    );
    expect(counterOfferTag({ latestCounterOffer: null })).toBeNull();
    const facts = providerFacts({
      provider: { jobsCompleted: 1 },
      distanceKm: 3.46,
      respondedInMinutes: -1,
    });
    expect(facts.map(({ words }) => words)).toEqual(['1 job completed', '3.5 km away']);
  });

  it('what a line is for, and shows a few photos', () => {
    expect(lineItemLabel({ description: 'Filter', quantity: 2, unit: 'pcs' })).toBe(
      'Filter (2 pcs)',
    );
    expect(lineItemLabel({ description: 'Filter', quantity: 2, unit: '' })).toBe('Filter (2)');
    expect(lineItemLabel({ description: 'Filter' })).toBe('Filter');
    const lines = [{ description: 'Filter', lineTotal: 50_000 }];
    const quote = quoteRecord().parse({ id: 'q1', quotedPrice: 50_000, lineItems: lines });
    expect(quote.lineItems?.map(lineItemLabel)).toEqual(['Filter']);
    const portfolioPhotos = ['https://x.test/1', '/2', '/3', '/4', '/5', '/6'];
    expect(pastWorkPhotos({ portfolioPhotos })).toHaveLength(5);
  });
});

describe('a counter-offer', () => {
  const rules = { table: DEFAULT_TIME_WINDOWS, leadMinutes: 60 };
  const offer = (entries: Partial<Parameters<typeof counterOfferOf>[0]>) =>
    counterOfferOf(
      { amount: '1200', slot: { date: null, window: null }, note: '', ...entries },
      { minimumAmount: 10_000, now: NOW },
    );

  it.each([
    [150_000, '1350'],
    [123_456, '1111.10'],
    [10_500, '100'],
  ])('on %i is suggested at %s', (currentQuoteAmount, pesos) => {
    expect(suggestedPesos({ currentQuoteAmount, minimumAmount: 10_000 })).toBe(pesos);
  });

  it.each([
    ['₱1,200.5', 120_050],
    ['1 200', 120_000],
    ['100', 10_000],
    ['99.99', 'Enter an amount of at least ₱100.00.'],
    ['0', 'Enter a valid amount greater than 0.'],
    ['1200.555', 'Enter a valid amount greater than 0.'],
    ['12e3', 'Enter a valid amount greater than 0.'],
  ])('of "%s" comes to %s', (amount, result) => {
    const { proposal, problem } = offer({ amount });
    expect(proposal?.proposedAmount ?? problem).toBe(result);
  });

  it('carries a day only with its window, "as soon as possible" with today, and no empty note', () => {
    expect(offer({ slot: { date: '2026-01-07', window: null } }).problem).toMatch(/^Pick a time/);
    expect(offer({ slot: { date: '2026-01-04', window: 'asap' }, note: '  ' }).proposal).toEqual({
      proposedAmount: 120_000,
      preferredDate: '2026-01-05',
      preferredTimeWindow: 'asap',
    });
  });

  it.each([
    ['2026-01-04', 'evening'],
    ['2026-01-05', 'morning'],
  ] as const)('never names a time that is over, as %s, %s', (date, window) => {
    expect(offer({ slot: { date, window } }).problem).toMatch(/^That time has passed/);
  });

  it('is for one of the next seven days, in Manila', () => {
    const late = Date.parse('2026-01-05T12:30:00Z');
    expect(offeredDays(late, rules)).toHaveLength(7);
    expect(offeredDays(late, { ...rules, asapAnyHour: false })[0]).toBe('2026-01-06');
    expect(dayLabel('2026-01-05', NOW)).toBe('Today (Mon 5 Jan)');
    expect(dayLabel('2026-01-07', NOW)).toBe('Wed 7 Jan');
  });
});

it('says from when to be there, and what cancelling costs', () => {
  expect(availableFromLine('2026-01-06T01:00:00Z', NOW)).toBe(
    'Be available from 9:00 AM, tomorrow.',
  );
  expect(availableFromLine('2026-01-08T01:00:00Z', NOW)).toBe(
    'Be available from 9:00 AM, Thu 8 Jan.',
  );
  expect(availableFromLine('soon', NOW)).toBeNull();
  expect(policyToConfirmSummary({ intro_text: '  ' }).intro).toBe(
    'Cancellation terms apply once you confirm.',
  );
});
