import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';

import { getMonthRange, monthsLater } from '@/areas/jobs/calendar/month';
import { ProviderCalendarScreen } from '@/areas/jobs/calendar/ProviderCalendarScreen';
import { router } from '@/tests/support/fake-router';
import { fakeService } from '@/tests/support/fake-service';
import { renderApp } from '@/tests/support/render';

const service = fakeService();
const CALENDAR = '/api/v1/providers/me/calendar';

const job = (id: string, scheduledAt: string, more: object = {}) => ({
  id,
  scheduledAt,
  status: 'paid',
  serviceName: `Job ${id}`,
  customerName: 'Liza Ramos',
  totalAmount: 200_000,
  ...more,
});

let data: { jobs?: object[]; overrides?: object[] };
beforeEach(() => {
  // Already the first of March in Manila, still February in New York.
  jest.useFakeTimers({ now: new Date('2026-02-28T17:00:00Z'), advanceTimers: true });
  data = {};
  service.on('GET', CALENDAR, ({ query }) => ({
    data: query.from?.startsWith('2026-03') ? data : {},
  }));
});

const day = (name: string) => screen.getByRole('button', { name });
async function open() {
  const app = renderApp(<ProviderCalendarScreen />);
  await waitFor(() => expect(screen.queryByLabelText('Loading jobs')).not.toBeOnTheScreen());
  return app;
}

test('the months of a year, by the clock in Manila', () => {
  expect(getMonthRange({ year: 2028, month: 2 })).toEqual({
    from: '2028-02-01T00:00:00+08:00',
    to: '2028-02-29T23:59:59+08:00',
  });
  expect(monthsLater({ year: 2026, month: 12 }, 1)).toEqual({ year: 2027, month: 1 });
  expect(monthsLater({ year: 2026, month: 1 }, -1)).toEqual({ year: 2025, month: 12 });
});

test('it opens on today, with its jobs in the order in which they came', async () => {
  const times = ['16:30', '17:00', '18:00', '19:00', '20:00'];
  data = {
    jobs: [
      ...times.map((time, index) => job(`${index + 1}`, `2026-02-28T${time}:00Z`)),
      job('6', '2026-03-01T16:00:00Z', { servicePrice: 150_000, status: 'newer_status' }),
    ],
    overrides: [
      { id: 'o1', overrideDate: '2026-03-01', isAvailable: false, reason: 'Fiesta' },
      {
        id: 'o2',
        overrideDate: '2026-03-02',
        isAvailable: true,
        startTime: '08:00:00',
        endTime: '12:00:00',
      },
    ],
  };
  await open();
  screen.getByText('March 2026');
  screen.getByText('Sunday, March 1, 2026');
  screen.getByText('Day off · Fiesta');
  expect(day('March 1, 5 jobs, day off, today')).toBeSelected();
  expect(screen.getAllByTestId('calendar-dot-2026-03-01')).toHaveLength(3);
  expect(screen.getAllByText('₱2,000.00')).toHaveLength(5);
  fireEvent.press(day('Job 1, 12:30 AM, Ready to go'));
  expect(router.push).toHaveBeenCalledWith('/provider/job/1');

  fireEvent.press(day('March 2, 1 job'));
  screen.getByText('Special hours: 8:00 AM to 12:00 PM');
  screen.getByText('₱1,500.00');
  day('Job 6, 12:00 AM, Job');
});

test('another month begins with no day chosen', async () => {
  await open();
  fireEvent.press(day('Previous month'));
  await screen.findByText('February 2026');
  expect(screen.queryAllByTestId('calendar-blank')).toHaveLength(0);
  await screen.findByText('No jobs scheduled');
  expect(screen.queryByText(/, 2026$/)).toBeNull();
  fireEvent.press(day('Previous month'));
  await screen.findByText('January 2026');
  expect(screen.getAllByTestId('calendar-blank')).toHaveLength(4);
  expect(service.callsTo('GET', CALENDAR).map(({ query }) => query.from)).toEqual([
    '2026-03-01T00:00:00+08:00',
    '2026-02-01T00:00:00+08:00',
    '2026-01-01T00:00:00+08:00',
  ]);
});

test('a month that could not be read can be tried again; one that was read stays', async () => {
  service.on('GET', CALENDAR, 'no-connection');
  const { queryClient } = renderApp(<ProviderCalendarScreen />);
  await screen.findByText('Calendar unavailable');
  expect(screen.queryByText('March 2026')).toBeNull();
  data = { jobs: [job('1', '2026-03-01T01:00:00Z')] };
  service.on('GET', CALENDAR, () => ({ data }));
  fireEvent.press(day('Retry loading'));
  await screen.findByText('Job 1');
  service.on('GET', CALENDAR, 'no-connection');
  await act(() => queryClient.invalidateQueries());
  await screen.findByText("Couldn't load this month.");
  screen.getByText('Job 1');
});
