import {
  formatJobRequestBudget,
  requestAreaWords,
  requestBudgetWords,
} from '@/areas/leads/lead-words';
import {
  jobWhen,
  requestTimingWords,
  shortAgo,
  shortAgoSpoken,
} from '@/areas/leads/request-time-words';
import { DAY_MS, HOUR_MS, MINUTE_MS } from '@/utils/manila-clock';

/** Monday 6 January, 1 PM in Manila */
const NOW = Date.parse('2025-01-06T05:00:00Z');

test.each([
  [150_000, 150_000, 'Budget ₱1,500.00'],
  [100_000, 200_000, 'Budget ₱1,000.00 to ₱2,000.00'],
  [200_000, 100_000, 'Budget ₱2,000.00 to ₱1,000.00'],
  [100_000, null, 'Budget from ₱1,000.00'],
  ['100000', 150_000, 'Budget up to ₱1,500.00'],
  [0, null, 'Budget from ₱0.00'],
  [null, undefined, 'Customer is not sure of the price'],
])('a budget from %j to %j', (min, max, words) => {
  expect(formatJobRequestBudget(min, max)).toBe(words);
});

test('a short list says that there is no budget', () => {
  const budget = { budgetMin: 100_000, budgetMax: null };
  expect(requestBudgetWords(budget)).toBe('Budget from ₱1,000.00');
  expect(requestBudgetWords({ ...budget, budgetUnknown: true })).toBe('No budget given');
  expect(requestBudgetWords({})).toBe('No budget given');
});

test.each([
  [{ barangay: 'Lahug', city: 'Cebu City', distanceKm: 2.44 }, 'Lahug, Cebu City · 2.4 km away'],
  [{ city: 'Cebu City' }, 'Cebu City'],
  [{ barangay: '', distanceKm: 0.4 }, 'Under 1 km away'],
  [{}, ''],
])('the place of %j', (request, words) => {
  expect(requestAreaWords(request)).toBe(words);
});

test.each([
  [-HOUR_MS, 'Just now', 'just now'],
  [MINUTE_MS - 1, 'Just now', 'just now'],
  [MINUTE_MS, '1 min', '1 minute ago'],
  [12 * MINUTE_MS, '12 min', '12 minutes ago'],
  [61 * MINUTE_MS, '1 h', '1 hour ago'],
  [7 * DAY_MS - HOUR_MS, '6 d', '6 days ago'],
  [7 * DAY_MS, '30 Dec', '30 Dec'],
])('%d ms ago', (elapsed, short, spoken) => {
  const time = new Date(NOW - elapsed).toISOString();
  expect([shortAgo(time, NOW), shortAgoSpoken(time, NOW)]).toEqual([short, spoken]);
});

test('the day of an old request is that of Manila, and an unreadable time says nothing', () => {
  expect(shortAgo('2024-12-04T17:00:00Z', NOW)).toBe('5 Dec');
  expect([shortAgo('soon', NOW), shortAgoSpoken(null, NOW)]).toEqual(['', '']);
});

type Timing = {
  preferredDate?: string;
  preferredWindow?: 'morning' | 'afternoon' | 'asap';
  urgency?: string;
};

test.each<[Timing, string | null]>([
  [{ preferredDate: '2025-01-06', preferredWindow: 'morning' }, 'Today, Morning (passed)'],
  [{ preferredDate: '2025-01-06', preferredWindow: 'afternoon' }, 'Today, Afternoon'],
  [{ preferredDate: '2025-01-05', preferredWindow: 'morning' }, 'Sun 5 Jan, Morning (passed)'],
  [{ preferredDate: '2025-01-06', preferredWindow: 'asap' }, 'As soon as possible'],
  [{ preferredDate: '2025-01-07', urgency: 'within_3_days' }, 'Within 3 days'],
  [{ urgency: 'toString' }, null],
  [{}, null],
])('when the job is wanted: %j', (request, words) => {
  expect(requestTimingWords(request, NOW)).toBe(words);
});

test("the service's own hours decide when a window has passed", () => {
  const table = {
    morning: { start: 8, end: 14 },
    afternoon: { start: 14, end: 18 },
    evening: { start: 18, end: 21 },
  };
  const request = { preferredDate: '2025-01-06', preferredWindow: 'morning' } as const;
  expect(requestTimingWords(request, NOW, table)).toBe('Today, Morning');
});

test.each([
  // In the evening of the 6th by UTC, and Tuesday morning in Manila.
  ['2025-01-06T23:30:00Z', 'night', { day: 'Tomorrow', time: 'Night' }],
  ['2025-01-06T23:30:00Z', null, { day: 'Tomorrow', time: '7:30 AM' }],
  ['2025-01-10T06:30:00Z', 'whenever', { day: 'Fri 10 Jan', time: '2:30 PM' }],
  ['soon', 'morning', null],
  [null, 'morning', null],
])('a job booked for %j in the window %j', (scheduledAt, scheduledWindow, when) => {
  expect(jobWhen({ scheduledAt, scheduledWindow }, NOW)).toEqual(when);
});
