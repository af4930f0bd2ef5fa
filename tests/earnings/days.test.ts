import {
  dayOfMonth,
  fillWeek,
  lastManilaDays,
  monthDayLabel,
  weekdayName,
  weekdayShort,
} from '@/areas/earnings/manila-days';
import { chartSummary } from '@/areas/earnings/tab/EarningsChart';

/** The tests run on a phone set to New York. */
const manila = (time: string) => Date.parse(`${time}+08:00`);

test('the week is the one of Manila, up to its midnight', () => {
  expect(lastManilaDays(7, manila('2026-12-17T23:30'))).toEqual([
    '2026-12-11',
    '2026-12-12',
    '2026-12-13',
    '2026-12-14',
    '2026-12-15',
    '2026-12-16',
    '2026-12-17',
  ]);
  expect(lastManilaDays(1, manila('2026-12-18T00:30'))).toEqual(['2026-12-18']);
});

test('rows of one day add up, and older ones are left out', () => {
  const rows = [
    { period: '2026-12-16', netEarned: 500 },
    { period: '2026-12-16T09:00:00Z', netEarned: 250 },
    { period: '2026-12-09', netEarned: 9_999 },
    { period: '', netEarned: 9_999 },
  ];
  const week = fillWeek(rows, manila('2026-12-17T08:00'));
  expect(week).toHaveLength(7);
  expect(week.filter(({ amount }) => amount > 0)).toEqual([{ day: '2026-12-16', amount: 750 }]);
});

test('a day is labelled as its calendar has it, and what is none stays as it is', () => {
  const labels = [weekdayShort, weekdayName, monthDayLabel, dayOfMonth].map((label) =>
    ['2026-12-07T23:00:00Z', 'soon', '2026-13-01'].map(label),
  );
  expect(labels).toEqual([
    ['Mon', 'soon', '2026-13-01'],
    ['Monday', 'soon', '2026-13-01'],
    ['Dec 7', 'soon', '2026-13-01'],
    ['7', '', ''],
  ]);
});

test('the chart is told in a sentence: of two best days the earlier', () => {
  const days = [0, 700, 700, 100].map((amount, index) => ({
    day: `2026-12-0${index + 1}`,
    amount,
  }));
  expect(chartSummary(days)).toBe('Last 4 days, ₱15.00 in total. Best day Wednesday, ₱7.00.');
  expect(chartSummary(days.slice(0, 1))).toBe('Last 1 days, no earnings.');
});
