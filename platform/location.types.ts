export type DevicePosition = {
  latitude: number;
  longitude: number;
  /** Metres; null where the device doesn't say. */
  accuracy: number | null;
};

export type PositionAccuracy = 'high' | 'balanced';
