import { useImperativeHandle, useRef } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import MapView, { Circle, Marker, PROVIDER_GOOGLE } from 'react-native-maps';

import type { MapHandle, MapPoint, MapRegion, MapSurfaceProps } from '@/platform/map.types';

export type { MapHandle, MapPoint, MapRegion };

/** The map of the phone. */
export function MapSurface(props: MapSurfaceProps) {
  const { ref, startRegion, onPressPoint, marker, circle, accessibilityLabel, style, testID } =
    props;
  const view = useRef<MapView>(null);
  // The native map forgets a move before it is ready, and fails on one while it has no size: at first, and whenever a
  // keyboard takes its room.
  const missing = useRef(new Set(['map', 'size']));
  /** Until the map has arrived there. */
  const move = useRef<Parameters<MapHandle['moveTo']> | null>(null);

  const go = () => {
    if (missing.current.size === 0 && move.current) view.current?.animateToRegion(...move.current);
  };
  const became = (what: string) => {
    missing.current.delete(what);
    go();
  };
  const resize = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    if (layout.width <= 0 || layout.height <= 0) missing.current.add('size');
    else if (missing.current.size > 0 || move.current) became('size');
    // A panel that grows beside the map would push the marker out of it.
    else if (marker) view.current?.animateCamera({ center: pointOf(marker) });
  };

  useImperativeHandle(
    ref,
    (): MapHandle => ({
      moveTo: (...next) => {
        move.current = next;
        go();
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
      onLayout={resize}
      onRegionChangeComplete={() => {
        if (missing.current.size === 0) move.current = null;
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
