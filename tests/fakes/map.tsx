import { act } from '@testing-library/react-native';
import { useImperativeHandle } from 'react';
import { View } from 'react-native';

import type { MapHandle, MapPoint, MapRegion, MapSurfaceProps } from '../../platform/map.types';

export type { MapHandle, MapPoint, MapRegion, MapSurfaceProps };

let shown: MapSurfaceProps | null = null;

/** Where the map was moved to, oldest first. */
export const mapMoves: { region: MapRegion; durationMs?: number }[] = [];

beforeEach(() => {
  shown = null;
  mapMoves.length = 0;
});

/** The map as it was drawn last. */
export function shownMap(): MapSurfaceProps {
  if (!shown) throw new Error('No map was shown.');
  return shown;
}

export const tapMap = (latitude: number, longitude: number): void =>
  act(() => shownMap().onPressPoint?.({ latitude, longitude }));

export function MapSurface(props: MapSurfaceProps) {
  shown = props;
  const { ref, accessibilityLabel, testID } = props;
  useImperativeHandle(ref, (): MapHandle => ({
    moveTo: (region, durationMs) => void mapMoves.push({ region, durationMs }),
  }));
  return <View testID={testID} accessibilityLabel={accessibilityLabel} />;
}
