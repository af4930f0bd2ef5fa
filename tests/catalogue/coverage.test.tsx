import { act, renderHook, waitFor } from '@testing-library/react-native';

import { useCustomerServiceCoverage } from '@/areas/catalogue/useCustomerServiceCoverage';
import { useDebouncedValue } from '@/hooks/useDebouncedValue';
import { useBookingStore } from '@/services/requests/booking.store';
import { fakeService } from '@/tests/support/fake-service';
import { renderAppHook } from '@/tests/support/render';

const service = fakeService();

const HOME = {
  id: 'a1',
  label: 'Home',
  city: 'Cebu City',
  province: 'Cebu',
  barangay: 'Lahug',
  latitude: 10.3279,
  longitude: 123.9049,
};
const WORK = { id: 'a2', label: 'Work', city: 'Mandaue City', province: 'Cebu', isDefault: true };

afterEach(() => act(() => useBookingStore.getState().reset()));

async function coverageFor(addresses: object[], closed: object = {}) {
  service.on('GET', '/api/v1/addresses', { data: addresses });
  service.on('POST', '/api/v1/coverage/services', { data: closed });
  const { result } = renderAppHook(() => useCustomerServiceCoverage());
  await waitFor(() => expect(result.current.addressesQuery.isFetched).toBe(true));
  return result;
}

test('the saved address with a pin decides, and what is closed there is dropped', async () => {
  const result = await coverageFor([WORK, HOME], {
    areaId: 'area',
    closedCategoryIds: ['c1'],
    comingSoonCategoryIds: ['c2'],
  });
  await waitFor(() => expect(result.current.coverage.areaId).toBe('area'));
  const { coverage, addressLabel, addressCity, outsideAreas, waitlistPlace } = result.current;
  expect([addressLabel, addressCity, outsideAreas]).toEqual(['Home', 'Cebu City', null]);
  expect(coverage.dropClosed([{ id: 'c1' }, { id: 'c2' }])).toEqual([{ id: 'c2' }]);
  expect(coverage.comingSoonIds.has('c2')).toBe(true);
  expect(waitlistPlace).toEqual({
    province: 'Cebu',
    cityMunicipality: 'Cebu City',
    barangay: 'Lahug',
    lat: 10.33,
    lng: 123.9,
  });
});

test('an address without a pin is shown, but nothing is asked or known about it', async () => {
  const result = await coverageFor([WORK]);
  expect(result.current).toMatchObject({
    addressLabel: 'Work',
    addressCity: 'Mandaue City',
    outsideAreas: null,
    waitlistPlace: null,
  });
  expect(service.callsTo('POST', '/api/v1/coverage/services')).toHaveLength(0);
});

test('the address of the draft comes before every saved one', async () => {
  useBookingStore.getState().setAddress({
    address: '12 Mango Avenue',
    city: 'Bogo City',
    province: 'Cebu',
    latitude: 11.0512,
    longitude: 124.0049,
  });
  const result = await coverageFor([HOME], { areaId: null });
  await waitFor(() => expect(result.current.outsideAreas).not.toBeNull());
  expect(result.current).toMatchObject({
    addressLabel: 'Bogo City',
    addressCity: undefined,
    outsideAreas: { cityMunicipality: 'Bogo City', lat: 11.05, lng: 124 },
    waitlistPlace: null,
  });

  service.on('POST', '/api/v1/coverage/services', 'no-connection');
  await act(() => result.current.coverage.refetch());
  await waitFor(() => expect(result.current.outsideAreas).toBeNull());
});

test('of a burst of typing only the last text arrives', () => {
  jest.useFakeTimers();
  const { result, rerender } = renderHook(({ text }: { text: string }) => useDebouncedValue(text), {
    initialProps: { text: 'a' },
  });
  rerender({ text: 'ai' });
  act(() => jest.advanceTimersByTime(299));
  rerender({ text: 'air' });
  act(() => jest.advanceTimersByTime(299));
  expect(result.current).toBe('a');
  act(() => jest.advanceTimersByTime(1));
  expect(result.current).toBe('air');
});
