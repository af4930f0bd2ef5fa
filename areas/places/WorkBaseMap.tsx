import { useEffect, useRef } from 'react';
import { StyleSheet } from 'react-native';

import { obColors, obRadius } from '@/components/theme/original-blue';
import { colors } from '@/components/theme/tokens';
import { MapSurface, type MapHandle, type MapPoint } from '@/platform/map';
import type { ServiceArea } from '@/services/places/service-areas.service';

/** Degrees of latitude and longitude that are always in view. */
const LEAST_VIEW = 0.05;
const KM_IN_A_DEGREE_OF_VIEW = 50;

type WorkBaseMapProps = {
  /** Its middle is in view while there is no pin. */
  market: Pick<ServiceArea, 'centerLat' | 'centerLng'>;
  /** Marks that middle too, as a first suggestion. */
  marksMarket?: boolean;
  pin: MapPoint | null;
  radiusKm: number;
  onPressPoint: (point: MapPoint) => void;
  accessibilityLabel?: string;
};

/** The spot that a Service Provider works from, with the round that is travelled from it. */
export function WorkBaseMap({
  market,
  marksMarket = false,
  pin,
  radiusKm,
  onPressPoint,
  accessibilityLabel = 'Work base map',
}: WorkBaseMapProps) {
  const map = useRef<MapHandle>(null);
  const latitude = pin?.latitude ?? market.centerLat;
  const longitude = pin?.longitude ?? market.centerLng;
  const delta = Math.max(LEAST_VIEW, radiusKm / KM_IN_A_DEGREE_OF_VIEW);
  const region = { latitude, longitude, latitudeDelta: delta, longitudeDelta: delta };

  useEffect(() => {
    map.current?.moveTo({ latitude, longitude, latitudeDelta: delta, longitudeDelta: delta });
  }, [latitude, longitude, delta]);

  return (
    <MapSurface
      ref={map}
      accessibilityLabel={accessibilityLabel}
      circle={
        pin && {
          ...pin,
          radiusMetres: radiusKm * 1000,
          lineColor: obColors.action,
          fillColor: colors.actionAreaFill,
        }
      }
      marker={pin || marksMarket ? { latitude, longitude, title: 'Work base pin' } : null}
      onPressPoint={onPressPoint}
      startRegion={region}
      style={styles.map}
      testID="service-area-map"
    />
  );
}

const styles = StyleSheet.create({
  map: { borderRadius: obRadius.photo, height: 200, overflow: 'hidden' },
});
