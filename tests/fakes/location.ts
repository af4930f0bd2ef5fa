import type { DevicePosition, PositionAccuracy } from '../../platform/location.types';

export type { DevicePosition, PositionAccuracy };

type Device = {
  allowed: boolean;
  /** What the device answers: a position, a failure, or nothing for as long as the promise is open. */
  position: DevicePosition | Promise<DevicePosition> | Error;
  lastKnown: (DevicePosition & { ageMs: number }) | null;
};

const CEBU = { latitude: 10.3157, longitude: 123.8854, accuracy: 12 };
const STANDARD: Device = { allowed: true, position: CEBU, lastKnown: null };

let device = STANDARD;

/** How often the position was asked for, at which accuracy. */
export const positionRequests: PositionAccuracy[] = [];

beforeEach(() => {
  device = STANDARD;
  positionRequests.length = 0;
});

export const setDeviceLocation = (changes: Partial<Device>): void => {
  device = { ...device, ...changes };
};

export const offersLocation = true;

export const requestLocationPermission = async (): Promise<boolean> => device.allowed;

export async function readPosition(accuracy: PositionAccuracy): Promise<DevicePosition> {
  positionRequests.push(accuracy);
  if (device.position instanceof Error) throw device.position;
  return device.position;
}

export const readLastKnownPosition = async (maxAgeMs: number): Promise<DevicePosition | null> =>
  device.lastKnown && device.lastKnown.ageMs <= maxAgeMs ? device.lastKnown : null;
