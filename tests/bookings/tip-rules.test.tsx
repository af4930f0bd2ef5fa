import { fireEvent, screen } from '@testing-library/react-native';

import { FeedbackTipChoice } from '@/areas/bookings/job-done/FeedbackTipChoice';
import {
  isTipWindowExpired,
  parseTipInputToCentavos,
  resolveTipPresetsPhp,
  tipCentavos,
} from '@/areas/bookings/tips';
import { renderApp } from '@/tests/support/render';

const USUAL = [50, 100, 200, 500];

test.each<[value: unknown, presets: number[]]>([
  ['[100, 100, 20.5, 0, 75]', [100, 75]],
  [
    [1, 2, 3, 4, 5, 6, 7],
    [1, 2, 3, 4, 5, 6],
  ],
  [[50_000, 50_001], [50_000]],
  ['a hundred', USUAL],
  [[0, -5], USUAL],
  [['100'], USUAL],
  [null, USUAL],
])('the service offers tips of %j', (value, presets) => {
  expect(resolveTipPresetsPhp(value)).toEqual(presets);
});

test.each([
  ['₱1,250.5', 125_050],
  ['Php 1,000.00', 100_000],
  ['php100', 10_000],
  ['.75', 75],
  ['5.', 500],
  ['00012', 1200],
  ['12.349', 1234],
  ['₱ 0.009', 0],
  ['.', 0],
  ['  ', 0],
  ['1.2.3', 0],
  ['-5', 0],
  ['1e3', 0],
  ['100php', 0],
])('%p is a tip of %p centavos', (typed, centavos) => {
  expect(parseTipInputToCentavos(typed)).toBe(centavos);
});

test('half a centavo counts as one', () => {
  expect(tipCentavos(12_345, 15)).toBe(1852);
  expect(tipCentavos(1005, 10)).toBe(101);
});

test('the time for a tip ends a moment after its last day', () => {
  const done = '2030-01-01T00:00:00Z';
  const weekLater = Date.parse('2030-01-08T00:00:00Z');
  expect(isTipWindowExpired(done, 7, weekLater)).toBe(false);
  expect(isTipWindowExpired(done, 7, weekLater + 1)).toBe(true);
  for (const [doneAt, days] of [
    [done, 0],
    [done, '7'],
    [done, undefined],
    ['soon', 7],
    [null, 7],
  ] as const)
    expect(isTipWindowExpired(doneAt, days, weekLater * 2)).toBe(false);
});

const BOUNDS = { servicePrice: 150_000, walletBalance: 20_000, minCents: 5000, maxCents: 100_000 };

test('only tips that the wallet and the service allow are offered', () => {
  const choose = jest.fn();
  const row = (bounds: Partial<typeof BOUNDS>, disabled = false) => (
    <FeedbackTipChoice
      {...BOUNDS}
      {...bounds}
      disabled={disabled}
      onChange={choose}
      providerName={null}
      value={10}
    />
  );
  const { rerender } = renderApp(row({}));
  const labels = () =>
    screen.queryAllByRole('radio').map(({ props }) => props.accessibilityLabel as string);
  expect(labels()).toEqual(['No tip', '₱150.00']);
  expect(screen.getByRole('radio', { name: '₱150.00', checked: true })).toBeTruthy();
  fireEvent.press(screen.getByRole('radio', { name: 'No tip' }));
  expect(choose).toHaveBeenLastCalledWith(null);

  rerender(row({}, true));
  fireEvent.press(screen.getByRole('radio', { name: '₱150.00', disabled: true }));
  expect(choose).toHaveBeenCalledTimes(1);

  const none: Partial<typeof BOUNDS>[] = [
    { servicePrice: 0 },
    { maxCents: 0 },
    { walletBalance: 14_999 },
    { minCents: 30_001 },
  ];
  for (const bounds of none) {
    rerender(row(bounds));
    expect(labels()).toEqual([]);
    expect(screen.queryByText('Add a tip (optional)')).toBeNull();
  }
});
