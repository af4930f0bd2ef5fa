import type { QueryClient } from '@tanstack/react-query';
import { act, waitFor } from '@testing-library/react-native';

import {
  SERVICE_NOT_OFFERED_MESSAGE,
  serviceNotOfferedMessage,
} from '@/areas/requests/service-not-offered';
import { useRequestAreaPreflight } from '@/areas/requests/useRequestAreaPreflight';
import { useRequestCatalog } from '@/areas/requests/useRequestCatalog';
import { ApiError } from '@/services/http/api-client.service';
import type { JobLocation } from '@/services/requests/request-area.service';
import { fakeService } from '@/tests/support/fake-service';
import { newQueryClient, renderAppHook } from '@/tests/support/render';

const service = fakeService();
let queryClient: QueryClient;
beforeEach(() => {
  queryClient = newQueryClient();
});

describe('whether a category takes requests', () => {
  const listed = (showToCustomers?: boolean) => [
    { id: 'c1', name: 'Plumbing', slug: 'plumbing', showToCustomers },
  ];
  const detail = (showToCustomers?: boolean) => ({
    categoryId: 'c1',
    categoryName: 'Plumbing',
    showToCustomers,
    subcategories: [],
  });
  const receive = (key: string[], data: unknown, updatedAt: number) =>
    act(async () => void queryClient.setQueryData(key, data, { updatedAt }));

  it('follows the freshest answer, and the stricter one of two from the same moment', async () => {
    const now = Date.now();
    await receive(['categories'], listed(true), now);
    const { result } = renderAppHook(() => useRequestCatalog('c1', 'plumbing'), { queryClient });
    expect(result.current.catalogClosed).toBe(false);

    await receive(['subcategories', 'plumbing'], detail(false), now);
    expect(result.current.catalogClosed).toBe(true);
    await receive(['categories'], listed(true), now + 100);
    expect(result.current.catalogClosed).toBe(false);
    expect(result.current.listReceivedLast).toBe(true);
    await receive(['categories'], [], now + 200);
    expect(result.current.catalogClosed).toBe(true);
    await receive(['subcategories', 'plumbing'], detail(true), now + 150);
    expect(result.current.catalogClosed).toBe(true);
  });

  it('closes when the category it knows is gone', async () => {
    service.on('GET', '/api/v1/catalog/plumbing', {
      status: 404,
      error: { code: 'NOT_FOUND', message: 'Category not found.' },
    });
    await receive(['subcategories', 'plumbing'], detail(), Date.now() - 3_600_000);
    const { result } = renderAppHook(() => useRequestCatalog('c1', 'plumbing'), { queryClient });
    await waitFor(() => expect(result.current.catalogClosed).toBe(true));
  });
});

describe('whether the service can be asked for at a place', () => {
  const place: JobLocation = {
    categoryId: 'c1',
    address: '12 Gorordo Avenue',
    barangay: 'Kamputhaw',
    city: 'Cebu City',
    province: ' ',
    latitude: 10.315,
    longitude: 123.8954,
  };
  const town = '0b0c8f0e-0000-4000-8000-000000000001';
  const check = (location: JobLocation | null, localityId: string | null = null, loading = false) =>
    renderAppHook(
      () => useRequestAreaPreflight('u1', 'c1', 'plumbing', null, location, localityId, loading),
      { queryClient },
    ).result;

  it('asks about the pin, and waits for a retry after a failure', async () => {
    service.on('POST', '/api/v1/bookings/job-request/area-check', { data: { next: 'browse' } });
    const result = check(place);
    expect(result.current.state).toBe('checking');
    await waitFor(() => expect(result.current.state).toBe('error'));
    expect(service.calls.at(-1)?.body).toEqual({
      categoryId: 'c1',
      latitude: 10.315,
      longitude: 123.8954,
    });

    service.on('POST', '/api/v1/bookings/job-request/area-check', { data: { next: 'continue' } });
    act(() => result.current.retry());
    await waitFor(() => expect(result.current.state).toBe('continue'));
    expect(result.current.place).toMatchObject({ lat: 10.32, lng: 123.9 });
  });

  it.each([
    [{ areaStatus: 'open', next: 'check_address', serviceStatus: 'eligible_to_check' }, 'continue'],
    [{ areaStatus: 'coming_soon', next: 'waitlist', waitlistEnabled: true }, 'waitlist'],
    [{ areaStatus: 'coming_soon', next: 'browse' }, 'choose_area'],
    [{ areaStatus: 'open', next: 'browse', serviceStatus: 'unavailable' }, 'choose_service'],
    [{ areaStatus: 'unconfirmed', next: 'browse' }, 'review'],
  ])('reads %j of a town as "%s"', async (answer, state) => {
    service.on('POST', '/api/v1/coverage/preview', {
      data: {
        role: 'customer',
        place: { id: town, name: 'Talisay', province: 'Cebu' },
        serviceStatus: 'eligible_to_check',
        ...answer,
      },
    });
    const result = check(null, town);
    await waitFor(() => expect(result.current.state).toBe(state));
  });

  it('asks for a town once the saved addresses are known', () => {
    expect(check(null, null, true).current.state).toBe('checking');
    expect(check(null).current.state).toBe('pick');
  });
});

it('refreshes what led to a service that is not offered', () => {
  const refusal = (code: string, message = '') =>
    new ApiError(409, { success: false, error: { code, message } } as never, 'HTTP 409');
  for (const key of ['categories', 'subcategories', 'closed-here', 'addresses'])
    queryClient.setQueryData([key, 'x'], {});
  const stale = () =>
    queryClient
      .getQueryCache()
      .findAll({ predicate: ({ state }) => state.isInvalidated })
      .map(({ queryKey }) => queryKey[0]);

  expect(serviceNotOfferedMessage(refusal('AREA_NOT_OPEN'), queryClient)).toBeNull();
  expect(stale()).toEqual([]);
  const message = serviceNotOfferedMessage(refusal('SERVICE_NOT_OFFERED_HERE'), queryClient);
  expect(message).toBe(SERVICE_NOT_OFFERED_MESSAGE);
  expect(stale()).toEqual(['categories', 'subcategories', 'closed-here']);
});
