import type { MapPoint } from '@/platform/map.types';
import { isInCircle, type MapCircle } from '@/services/places/map-distance';

/** Whether a Service Provider's base pin lies outside the market they chose. */
export const isOutsideMarket = (latitude: number, longitude: number, market: MapCircle): boolean =>
  !isInCircle(latitude, longitude, market);

/** The pin that stays when this market is chosen. One without an edge would take over a pin from anywhere. */
export const pinWithin = (pin: MapPoint | null, market: MapCircle | undefined): MapPoint | null =>
  pin && market?.radiusKm && !isOutsideMarket(pin.latitude, pin.longitude, market) ? pin : null;

export const outsideMarketMessage = (name: string): string =>
  `That spot is outside ${name}. Pick the right market or try again where you work.`;
