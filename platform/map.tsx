import { useImperativeHandle, useRef } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import MapView, { Circle, Marker, PROVIDER_GOOGLE } from 'react-native-maps';

import type { MapHandle, MapPoint, MapRegion, MapSurfaceProps } from '@/platform/map.types';

export type { MapHandle, MapPoint, MapRegion, MapSurfaceProps };

/** The map of the phone. */
export function MapSurface(props: MapSurfaceProps) {
  const { ref, startRegion, onPressPoint, marker, circle, accessibilityLabel, style, testID } =
    props;
  const view = useRef<MapView>(null);
  // The native map forgets a move before it is ready, and fails on one while it has no size: at first, and whenever a
  // keyboard takes its room.
  const missing = useRef(new Set(['map', 'size']));
  const waiting = useRef<Parameters<MapHandle['moveTo']> | null>(null);

  const became = (what: string) => {
    missing.current.delete(what);
    if (missing.current.size > 0 || !waiting.current) return;
    view.current?.animateToRegion(...waiting.current);
    waiting.current = null;
  };

  useImperativeHandle(
    ref,
    (): MapHandle => ({
      moveTo: (...move) => {
        if (missing.current.size > 0) waiting.current = move;
        else view.current?.animateToRegion(...move);
      },
    }),
    [],
  );

  const press = ({ nativeEvent }: { nativeEvent: { coordinate: MapPoint } }) =>
    onPressPoint?.(pointOf(nativeEvent.coordinate));

  return (
    <MapView
      ref={view}
      provider={PROVIDER_GOOGLE}
      initialRegion={startRegion}
      onMapReady={() => became('map')}
      onLayout={({ nativeEvent: { layout } }: LayoutChangeEvent) => {
        if (layout.width > 0 && layout.height > 0) became('size');
        else missing.current.add('size');
      }}
      onPress={press}
      // A touch on the name of a shop or building is a touch on the map too.
      onPoiClick={press}
      toolbarEnabled={false}
      rotateEnabled={false}
      pitchEnabled={false}
      accessibilityLabel={accessibilityLabel}
      style={style}
      testID={testID}
    >
      {circle ? (
        <Circle
          center={pointOf(circle)}
          radius={circle.radiusMetres}
          strokeWidth={2}
          strokeColor={circle.lineColor}
          fillColor={circle.fillColor}
        />
      ) : null}
      {marker ? <Marker coordinate={pointOf(marker)} title={marker.title} /> : null}
    </MapView>
  );
}

const pointOf = ({ latitude, longitude }: MapPoint): MapPoint => ({ latitude, longitude });
