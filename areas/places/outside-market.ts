import { isInCircle, type MapCircle } from '@/services/places/map-distance';

/** Whether a Service Provider's base pin lies outside the market they chose. */
export const isOutsideMarket = (latitude: number, longitude: number, market: MapCircle): boolean =>
  !isInCircle(latitude, longitude, market);

export const outsideMarketMessage = (name: string): string =>
  `That spot is outside ${name}. Pick the right market or try again where you work.`;
