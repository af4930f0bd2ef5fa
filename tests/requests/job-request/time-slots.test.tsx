import { fireEvent, screen } from '@testing-library/react-native';

import {
  dayChipWidth,
  isSlotOffered,
  slotDates,
  TimeSlotPicker,
  windowsForDate,
  type SlotRules,
  type TimeSlot,
} from '@/areas/requests/TimeSlotPicker';
import { DEFAULT_TIME_WINDOWS } from '@/services/requests/time-windows';
import { renderApp } from '@/tests/support/render';

/** A moment of 5 January 2026, a Monday, by the clock of Manila. */
const at = (clock: string) => Date.parse(`2026-01-05T${clock}:00+08:00`);
const TODAY = '2026-01-05';
const TOMORROW = '2026-01-06';

const rules: SlotRules = {
  table: DEFAULT_TIME_WINDOWS,
  leadMinutes: 60,
  daysAhead: 14,
  asapAnyHour: true,
};
const notAtNight: SlotRules = { ...rules, asapAnyHour: false };

it.each([
  ['10:59', rules, ['asap', 'morning', 'afternoon', 'evening']],
  ['11:00', rules, ['asap', 'afternoon', 'evening']],
  ['19:59', notAtNight, ['asap', 'evening']],
  ['20:00', notAtNight, []],
  ['20:30', rules, ['asap']],
  ['00:10', notAtNight, ['asap', 'morning', 'afternoon', 'evening']],
] as const)('offers at %s of the day what can still be reached', (clock, asked, windows) => {
  expect(windowsForDate(TODAY, at(clock), asked)).toEqual(windows);
  const days = slotDates(at(clock), asked);
  expect(days[0]).toBe(windows.length > 0 ? TODAY : TOMORROW);
  expect(days.at(-1)).toBe('2026-01-19');
});

it.each<[string, TimeSlot, boolean]>([
  ['a window of a later day', { date: '2026-01-19', window: 'morning' }, true],
  ['a day too far ahead', { date: '2026-01-20', window: 'morning' }, false],
  ['a day that has gone', { date: '2026-01-04', window: 'evening' }, false],
  ['as soon as possible', { date: TODAY, window: 'asap' }, true],
  ['as soon as possible of yesterday', { date: '2026-01-04', window: 'asap' }, false],
  ['a window of today that is over', { date: TODAY, window: 'morning' }, false],
  ['no window', { date: TODAY, window: null }, false],
  ['no real day', { date: 'soon', window: 'morning' }, false],
])('knows whether %s can be chosen at noon', (_name, slot, offered) => {
  expect(isSlotOffered(slot, at('12:00'), rules)).toBe(offered);
});

it('shows whole day chips and a part of the next one', () => {
  expect(dayChipWidth(360, ['Tomorrow', '6 Jan'], 15)).toBe(98);
  expect(dayChipWidth(360, ['Tomorrow', '6 Jan'], 15, 1.3)).toBe(143);
  expect(dayChipWidth(0, ['Tomorrow'], 15)).toBeNull();
  expect(dayChipWidth(360, ['Today'], 1)).toBeNull();
});

describe('the picker', () => {
  const onChange = jest.fn();
  const show = (value: TimeSlot, clock: string, more = {}) =>
    renderApp(
      <TimeSlotPicker {...rules} nowMs={at(clock)} onChange={onChange} value={value} {...more} />,
    );
  const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('radio', { name }));
  beforeEach(() => onChange.mockClear());

  it('keeps the window when another day offers it too', () => {
    const view = show({ date: TODAY, window: 'afternoon' }, '09:00');
    press('Tomorrow, Tue 6 Jan');
    expect(onChange).toHaveBeenLastCalledWith({ date: TOMORROW, window: 'afternoon' });
    press('As soon as possible');
    expect(onChange).toHaveBeenLastCalledWith({ date: TODAY, window: 'asap' });
    view.unmount();

    show({ date: TOMORROW, window: 'morning' }, '14:00');
    press('Today, Mon 5 Jan');
    expect(onChange).toHaveBeenLastCalledWith({ date: TODAY, window: null });
    press('Evening (5 PM to 9 PM)');
    expect(onChange).toHaveBeenLastCalledWith({ date: TOMORROW, window: 'evening' });
  });

  it('has only "as soon as possible" left of today late in the evening', () => {
    show({ date: null, window: null }, '20:30');
    expect(screen.getByRole('radio', { name: 'As soon as possible' })).toBeTruthy();
    expect(screen.queryByRole('radio', { name: /^Today/ })).toBeNull();
    expect(screen.getByRole('radio', { name: /^Tomorrow/ })).toBeTruthy();
  });

  it.each([
    ['a day that has gone', { date: '2026-01-04', window: null }, {}, /^No times left/],
    ['a day too far ahead', { date: '2026-02-01', window: 'morning' }, {}, /^Please pick another/],
    ['a day off', { date: TOMORROW, window: null }, { blockedDates: [TOMORROW] }, /not available/],
    ['today off', { date: TODAY, window: 'asap' }, { blockedDates: [TODAY] }, /not available/],
  ] as const)('says so when %s is chosen', (_name, value, more, text) => {
    show(value, '09:00', more);
    expect(screen.getByRole('alert')).toHaveTextContent(text);
  });
});
