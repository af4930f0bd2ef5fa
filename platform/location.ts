import * as Location from 'expo-location';

import type { DevicePosition, PositionAccuracy } from '@/platform/location.types';

export type { DevicePosition, PositionAccuracy };

/** Whether the device can tell its position at all. */
export const offersLocation: boolean = true;

/** Asks, where the person hasn't answered yet, to read the position while the app is in use. */
export async function requestLocationPermission(): Promise<boolean> {
  return (await Location.requestForegroundPermissionsAsync()).granted;
}

const LEVELS = { high: Location.Accuracy.High, balanced: Location.Accuracy.Balanced };

/** One fresh reading. It may take long: there is no time limit. */
export async function readPosition(accuracy: PositionAccuracy): Promise<DevicePosition> {
  return positionOf(await Location.getCurrentPositionAsync({ accuracy: LEVELS[accuracy] }));
}

export async function readLastKnownPosition(maxAgeMs: number): Promise<DevicePosition | null> {
  const known = await Location.getLastKnownPositionAsync({ maxAge: maxAgeMs });
  return known && positionOf(known);
}

const positionOf = ({ coords }: Location.LocationObject): DevicePosition => ({
  latitude: coords.latitude,
  longitude: coords.longitude,
  accuracy: coords.accuracy,
});
