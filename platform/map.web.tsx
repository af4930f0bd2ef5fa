import { type MouseEvent, useImperativeHandle, useState } from 'react';
import { type LayoutChangeEvent, type LayoutRectangle, StyleSheet, View } from 'react-native';
import Svg, { Circle, G, Path } from 'react-native-svg';

import type { MapHandle, MapPoint, MapRegion, MapSurfaceProps } from '@/platform/map.types';

export type { MapHandle, MapPoint, MapRegion };

const METRES_PER_DEGREE = 111_000;
/** Streets are drawn about this far apart, in pixels. */
const BLOCK = 56;

/**
 * Stands in for the map in a browser: streets that follow the region, the marker and the circle in their places, and
 * touches told as coordinates. There are no tiles, so nothing has to be loaded and no key is needed.
 */
export function MapSurface(props: MapSurfaceProps) {
  const { ref, startRegion, onPressPoint, marker, circle, accessibilityLabel, style, testID } =
    props;
  const [region, setRegion] = useState(startRegion);
  const [{ width, height }, setSize] = useState<Pick<LayoutRectangle, 'width' | 'height'>>({
    width: 0,
    height: 0,
  });
  useImperativeHandle(ref, (): MapHandle => ({ moveTo: (next) => setRegion(next) }), []);

  const resize = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    setSize(layout);
    // A panel that grows beside the map would push the marker out of it.
    if (marker && height > 0)
      setRegion((now) => ({
        ...now,
        latitude: marker.latitude,
        longitude: marker.longitude,
      }));
  };

  // The whole region is in view, as on the phone.
  const degreesPerPixel = Math.max(region.latitudeDelta / height, region.longitudeDelta / width);
  const left = region.longitude - (width / 2) * degreesPerPixel;
  const top = region.latitude + (height / 2) * degreesPerPixel;
  const place = ({ latitude, longitude }: MapPoint) => ({
    x: (longitude - left) / degreesPerPixel,
    y: (top - latitude) / degreesPerPixel,
  });

  const press = (event: MouseEvent<HTMLDivElement>) => {
    const box = event.currentTarget.getBoundingClientRect();
    onPressPoint?.({
      latitude: top - (event.clientY - box.top) * degreesPerPixel,
      longitude: left + (event.clientX - box.left) * degreesPerPixel,
    });
  };

  const isMeasured = width > 0 && height > 0;
  const pin = marker && place(marker);
  const round = circle && place(circle);
  return (
    <View
      accessibilityLabel={accessibilityLabel}
      onLayout={resize}
      style={[styles.ground, style]}
      testID={testID}
    >
      {isMeasured ? (
        <div role="presentation" onClick={press} style={{ width, height, cursor: 'crosshair' }}>
          <Svg width={width} height={height}>
            <Path
              d={streets(left / degreesPerPixel, -top / degreesPerPixel, width, height)}
              stroke="#FFFFFF"
              strokeWidth={7}
            />
            {round && circle ? (
              <Circle
                cx={round.x}
                cy={round.y}
                r={circle.radiusMetres / METRES_PER_DEGREE / degreesPerPixel}
                stroke={circle.lineColor}
                strokeWidth={2}
                fill={circle.fillColor}
              />
            ) : null}
            {pin ? (
              <G x={pin.x} y={pin.y}>
                <Path
                  d="M0 0C-4-9-13-15-13-25A13 13 0 0 1 13-25C13-15 4-9 0 0Z"
                  fill="#D93025"
                  stroke="#FFFFFF"
                  strokeWidth={2}
                />
                <Circle cy={-25} r={4.5} fill="#FFFFFF" />
              </G>
            ) : null}
          </Svg>
        </div>
      ) : null}
    </View>
  );
}

/** Straight streets at fixed places of the world, so that they move with the map. Every fourth one is missing. */
function streets(worldX: number, worldY: number, width: number, height: number): string {
  const lines: string[] = [];
  const along = (start: number, length: number, draw: (at: number) => string) => {
    for (let line = Math.floor(start / BLOCK); line * BLOCK <= start + length; line += 1) {
      if (line % 4 !== 0) lines.push(draw(line * BLOCK - start));
    }
  };
  along(worldX, width, (x) => `M${x} 0V${height}`);
  along(worldY, height, (y) => `M0 ${y}H${width}`);
  return lines.join('');
}

const styles = StyleSheet.create({ ground: { overflow: 'hidden', backgroundColor: '#DFE7E3' } });
