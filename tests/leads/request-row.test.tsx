import { fireEvent, screen } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';

import { RequestRow } from '@/areas/leads/RequestRow';
import type { ProviderJobRequest } from '@/services/requests/job-request.types';
import { renderApp } from '@/tests/support/render';

const REQUEST: ProviderJobRequest = {
  id: 'r1',
  serviceName: 'Aircon cleaning',
  city: 'Cebu City',
  budgetUnknown: true,
  preferredDate: '2025-01-07',
  preferredWindow: 'asap',
  createdAt: '2025-01-06T04:48:00Z',
};

beforeEach(() => jest.useFakeTimers({ now: Date.parse('2025-01-06T05:00:00Z') }));

const row = () => screen.getByRole('button');
const separatorLeft = () =>
  StyleSheet.flatten(screen.getByTestId('row-separator').props.style).left;

test('a new request says so, to the eye and to a screen reader, and opens', () => {
  const onPress = jest.fn();
  renderApp(<RequestRow onPress={onPress} request={REQUEST} testID="row" />);
  expect(row().props.accessibilityLabel).toBe(
    'Aircon cleaning, new, No budget given, Cebu City, As soon as possible, 12 minutes ago',
  );
  expect(screen.getByTestId('row-new', { includeHiddenElements: true })).toBeTruthy();
  expect(screen.getByText('12 min', { includeHiddenElements: true })).toBeTruthy();
  expect(separatorLeft()).toBe(0);
  fireEvent.press(row());
  expect(onPress).toHaveBeenCalledTimes(1);
});

test('one that was opened has a photo beside it and nothing that is missing', () => {
  const seen = { id: 'r1', categoryName: 'Plumbing', viewedAt: '2025-01-06T04:50:00Z' };
  renderApp(
    <RequestRow dashboardPhoto="service.any" onPress={jest.fn()} request={seen} testID="row" />,
  );
  expect(row().props.accessibilityLabel).toBe('Plumbing, No budget given');
  expect(screen.queryByTestId('row-new', { includeHiddenElements: true })).toBeNull();
  expect(
    screen.getByTestId('slot-photo-service.any', { includeHiddenElements: true }),
  ).toBeTruthy();
  expect(separatorLeft()).toBeGreaterThan(66);
});
