import { act, renderHook } from '@testing-library/react-native';

import { useLocation } from '@/areas/places/useLocation';
import { FALLBACK_REGION, regionForArea } from '@/areas/places/useServiceAreaDefaults';
import { pressAlertButton, shownAlerts } from '@/tests/fakes/alerts';
import { openPermissionSettings } from '@/tests/fakes/links';
import { positionRequests, setDeviceLocation } from '@/tests/fakes/location';
import { pass } from '@/tests/support/hands';

const known = { latitude: 10.3, longitude: 123.9, accuracy: 40 };
const MINUTE = 60_000;

async function locate(waitMs = 0) {
  jest.useFakeTimers();
  const { result } = renderHook(useLocation);
  let position: unknown;
  await act(async () => {
    void result.current.getCurrentLocation().then((found) => (position = found));
    await jest.advanceTimersByTimeAsync(waitMs);
  });
  return { position, hook: result.current };
}

it('waits for a position no longer than 15 seconds, then takes a recent one', async () => {
  const never = new Promise<never>(() => {});
  setDeviceLocation({ position: never, lastKnown: { ...known, ageMs: 9 * MINUTE } });
  expect(await locate(14_900)).toMatchObject({ position: undefined, hook: { isLoading: true } });
  expect((await locate(15_000)).position).toMatchObject(known);

  setDeviceLocation({ lastKnown: { ...known, ageMs: 20 * MINUTE } });
  const late = await locate(15_000);
  expect(late).toMatchObject({ position: null, hook: { isLoading: false, lastError: 'failed' } });
  expect(shownAlerts.map(({ title }) => title)).toEqual(['Location not found']);
});

it('says nothing any more to somebody who has left', async () => {
  jest.useFakeTimers();
  setDeviceLocation({ position: new Promise<never>(() => {}) });
  const { result, unmount } = renderHook(useLocation);
  act(() => void result.current.getCurrentLocation());
  unmount();
  await pass(15_000);
  expect(shownAlerts).toEqual([]);
});

it('reads nothing without permission, and leads to the settings', async () => {
  setDeviceLocation({ allowed: false });
  expect(await locate()).toMatchObject({ position: null, hook: { lastError: 'denied' } });
  expect(positionRequests).toEqual([]);
  pressAlertButton('Open settings');
  expect(openPermissionSettings).toHaveBeenCalled();
});

it.each([-1, Infinity, null])('leaves out an accuracy of %p', async (accuracy) => {
  setDeviceLocation({ position: { ...known, accuracy } });
  expect((await locate()).position).toEqual({ latitude: 10.3, longitude: 123.9 });
});

it('takes a position that is no number for none', async () => {
  setDeviceLocation({ position: { ...known, latitude: NaN } });
  expect((await locate()).position).toBeNull();
});

it.each([
  [1, 0.03],
  [10, 0.198],
  [100, 1.5],
  [undefined, 0.05],
  [NaN, 0.05],
])('opens the map of an area of %p km on %p degrees', (radiusKm, delta) => {
  const { latitudeDelta, longitudeDelta } = regionForArea({
    centerLat: FALLBACK_REGION.latitude,
    centerLng: FALLBACK_REGION.longitude,
    radiusKm,
  });
  expect(latitudeDelta).toBeCloseTo(delta, 3);
  expect(longitudeDelta).toBe(latitudeDelta);
});
