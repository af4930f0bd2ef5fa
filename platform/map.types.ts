import type { Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export type MapPoint = { latitude: number; longitude: number };

/** A centre and how much is seen around it, in degrees. */
export type MapRegion = MapPoint & { latitudeDelta: number; longitudeDelta: number };

export type MapHandle = {
  /** Glides there. Asked for before the map is ready, it happens as soon as it is. */
  moveTo: (region: MapRegion, durationMs?: number) => void;
};

export type MapSurfaceProps = {
  ref?: Ref<MapHandle>;
  /** Where the map opens. Later changes don't move it: `moveTo` does. */
  startRegion: MapRegion;
  onPressPoint?: (point: MapPoint) => void;
  marker?: (MapPoint & { title?: string }) | null;
  circle?: (MapPoint & { radiusMetres: number; lineColor: string; fillColor: string }) | null;
  accessibilityLabel: string;
  style?: StyleProp<ViewStyle>;
  testID?: string;
};
