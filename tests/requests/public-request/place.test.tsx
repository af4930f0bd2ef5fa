import { act, waitFor } from '@testing-library/react-native';

import { withSavedAddress, type RequestPlace } from '@/areas/requests/public-request/place';
import { useRequestPlace } from '@/areas/requests/public-request/useRequestPlace';
import { setDeviceLocation } from '@/tests/fakes/location';
import { fakeService } from '@/tests/support/fake-service';
import { renderAppHook } from '@/tests/support/render';

const service = fakeService();

const EMPTY: RequestPlace = {
  localityId: null,
  addressText: '',
  barangay: '',
  city: '',
  province: '',
  latitude: null,
  longitude: null,
};
const HOME = {
  id: 'home',
  label: 'Home',
  fullAddress: '88 Gorordo Avenue',
  barangay: 'Lahug',
  city: 'Cebu City',
  province: 'Cebu',
  notes: null,
  latitude: 10.33,
  longitude: 123.9,
  isDefault: true,
};
const AT_HOME = {
  addressText: '88 Gorordo Avenue',
  barangay: 'Lahug',
  city: 'Cebu City',
  province: 'Cebu',
  latitude: 10.33,
  longitude: 123.9,
};
const MAKATI = { latitude: 14.5547, longitude: 121.0244 };

const TOWNS: Record<string, string[]> = {
  Cebu: ['Cebu City', 'Balamban', 'Bantayan'],
  'Metro Manila': ['Makati City'],
};
let listsAreDown = false;

beforeEach(() => {
  listsAreDown = false;
  service.on('GET', '/api/v1/service-areas', { data: [] });
  service.on('GET', '/api/v1/addresses', { data: [HOME] });
  service.on('GET', '/api/v1/localities', ({ query }) => {
    if (listsAreDown) return { status: 503 };
    const { province } = query;
    if (!province) return { data: { provinces: Object.keys(TOWNS).map((name) => ({ name })) } };
    return { data: { localities: (TOWNS[province] ?? []).map((name) => ({ id: name, name })) } };
  });
});

async function open(start: Partial<RequestPlace> = {}, isCustomer = false) {
  const { result } = renderAppHook(() => useRequestPlace({ ...EMPTY, ...start }, isCustomer));
  await waitFor(() => expect(result.current.provinces.loading).toBe(false));
  const choose = async (province: string, town: string) => {
    act(() => result.current.chooseProvince(province));
    await waitFor(() => expect(result.current.towns.options).not.toEqual([]));
    act(() => result.current.chooseTown(town));
  };
  return { result, choose };
}

describe('the saved address', () => {
  test.each<[string, Partial<RequestPlace>, Partial<RequestPlace>]>([
    ['fills an empty form', {}, AT_HOME],
    [
      'fills the gaps of the same place',
      { city: 'Cebu', province: 'Cebu' },
      { ...AT_HOME, city: 'Cebu' },
    ],
    ['stays out of another province', { province: 'Metro Manila' }, {}],
    ['stays out of another town', { city: 'Mandaue', province: 'Cebu' }, {}],
    ['stays out of another street', { addressText: '12 Mango Avenue' }, {}],
    ['does not name the town of a point', MAKATI, {}],
  ])('%s', (_case, given, added) => {
    const place = { ...EMPTY, ...given };
    expect(withSavedAddress(place, HOME)).toEqual({ ...place, ...added });
  });

  it('is not brought back by choosing another place or emptying a field', async () => {
    const { result, choose } = await open({}, true);
    await waitFor(() => expect(result.current.place).toMatchObject(AT_HOME));
    await waitFor(() => expect(result.current.towns.value).toBe('Cebu City'));
    expect(result.current.isComplete).toBe(true);

    act(() => result.current.typeAddress({ addressText: '1' }));
    expect(result.current.place.addressText).toBe('1');
    await choose('Metro Manila', 'Makati City');
    expect(result.current.place).toMatchObject({ city: 'Makati City', ...MAKATI });
  });
});

it('takes the centre of a town, and has no point for one that nobody knows', async () => {
  const { result, choose } = await open({ barangay: 'Poblacion', addressText: '1 Rizal St' });
  await choose('Cebu', 'Balamban');
  expect(result.current.isComplete).toBe(true);
  act(() => result.current.typeAddress({ addressText: 'Home' }));
  expect(result.current.isComplete).toBe(false);

  await choose('Cebu', 'Bantayan');
  expect(result.current.point).toBeNull();
});

describe('the service is asked about a chosen town', () => {
  const AREA = 'd0000000-0000-4000-8000-000000000001';
  const BANTAYAN = 'c0000000-0000-4000-8000-000000000009';
  const answers = (answer: object) =>
    service.on('POST', '/api/v1/coverage/preview', {
      data: {
        role: 'customer',
        place: { id: BANTAYAN, name: 'Bantayan', province: 'Cebu' },
        serviceStatus: 'not_selected',
        waitlistEnabled: true,
        ...answer,
      },
    });
  beforeEach(() => {
    service.on('GET', '/api/v1/localities', ({ query }) => ({
      data: query.province
        ? { localities: [{ id: BANTAYAN, name: 'Bantayan' }] }
        : { provinces: [{ name: 'Cebu' }] },
    }));
    const centre = { centerLat: 11.2, centerLng: 123.7 };
    const north = { id: AREA, name: 'North Islands', city: 'Daanbantayan', province: 'Cebu' };
    service.on('GET', '/api/v1/service-areas', { data: [{ ...north, ...centre }] });
  });

  it('and where nobody knows its centre, the job stands in the middle of its area', async () => {
    answers({ next: 'check_address', areaStatus: 'open', areaId: AREA.toUpperCase() });
    const { result, choose } = await open({ barangay: 'Ticad', addressText: '1 Rizal St' });
    await choose('Cebu', BANTAYAN);
    await waitFor(() => expect(result.current.isComplete).toBe(true));
    expect(result.current.point).toEqual({ latitude: 11.2, longitude: 123.7 });
  });

  it.each([
    [{ next: 'waitlist' }, true],
    [{ next: 'browse', waitlistEnabled: false }, false],
  ])('and says that it is closed, with its waiting list if there is one', async (answer, has) => {
    answers({ areaStatus: 'coming_soon', ...answer });
    const { result, choose } = await open();
    await choose('Cebu', BANTAYAN);
    await waitFor(() =>
      expect(result.current.closedTown).toMatchObject({ name: 'Bantayan', hasWaitingList: has }),
    );
    expect(result.current.point).toBeNull();
  });

  it('and a failure changes nothing', async () => {
    service.on('POST', '/api/v1/coverage/preview', { status: 503 });
    const { result, choose } = await open();
    await choose('Cebu', BANTAYAN);
    await waitFor(() =>
      expect(service.callsTo('POST', '/api/v1/coverage/preview')).not.toEqual([]),
    );
    expect(result.current).toMatchObject({ closedTown: null, place: { city: 'Bantayan' } });
  });
});

it('is typed where the lists cannot be read', async () => {
  listsAreDown = true;
  const { result } = await open();
  act(() => result.current.typeTown({ province: 'Cebu' }));
  act(() => result.current.typeTown({ city: 'Carcar' }));
  expect(result.current.point).toEqual({ latitude: 10.1066, longitude: 123.6401 });
});

describe('the location of the device', () => {
  const locate = async (
    { result }: Awaited<ReturnType<typeof open>>,
    latitude: number,
    longitude: number,
  ) => {
    setDeviceLocation({ position: { latitude, longitude, accuracy: 10 } });
    await act(() => result.current.handleUseLocation());
  };

  it('names the town nearby; far from any it drops that town and asks for one', async () => {
    const opened = await open();
    const { result, choose } = opened;
    await locate(opened, 14.56, 121.03);
    expect(result.current.place).toMatchObject({ city: 'Makati', province: 'Metro Manila' });
    expect(result.current.note).toBeNull();

    await locate(opened, 18.5, 122.1);
    expect(result.current.place).toMatchObject({ city: '', province: '', latitude: 18.5 });
    expect(result.current.note).toMatch(/^Got your location\./);

    // The exact point is better than none, and a town's centre better than a point elsewhere.
    await choose('Cebu', 'Bantayan');
    expect(result.current.point).toEqual({ latitude: 18.5, longitude: 122.1 });
    await choose('Cebu', 'Cebu City');
    expect(result.current.point).toEqual({ latitude: 10.3157, longitude: 123.8854 });
  });

  test.each([
    ['access was refused', { allowed: false }, /^Location access was blocked\./],
    [
      'it is abroad',
      { position: { latitude: 1.35, longitude: 103.8, accuracy: 10 } },
      /outside the Philippines/,
    ],
    ['it cannot be read', { position: new Error('off') }, /^Could not read/],
  ])('changes nothing when %s', async (_case, device, note) => {
    const { result } = await open({ city: 'Makati', province: 'Metro Manila' });
    setDeviceLocation(device);
    await act(() => result.current.handleUseLocation());
    expect(result.current.note).toMatch(note);
    expect(result.current.place).toMatchObject({ city: 'Makati', ...MAKATI });
    expect(result.current.isLocating).toBe(false);
  });

  it('gives way to a town that was chosen while it was being read', async () => {
    const { result, choose } = await open();
    let answer = (_position: { latitude: number; longitude: number; accuracy: null }) => {};
    setDeviceLocation({ position: new Promise((resolve) => (answer = resolve)) });
    act(() => void result.current.handleUseLocation());
    await choose('Cebu', 'Cebu City');
    await act(async () => answer({ ...MAKATI, accuracy: null }));
    expect(result.current.place.city).toBe('Cebu City');
  });
});
