import { createHash } from 'node:crypto';

/** The same UUID for the same words, so that seeded records keep their ids from one start to the next. */
export function idOf(...words: string[]): string {
  const hex = createHash('sha256').update(words.join('/')).digest('hex');
  return `${hex.slice(0, 8)}-${hex.slice(8, 12)}-4${hex.slice(13, 16)}-a${hex.slice(17, 20)}-${hex.slice(20, 32)}`;
}

/** A whole number from 0 to below `most`, always the same for the same words. */
export const pick = (most: number, ...words: string[]): number =>
  parseInt(idOf(...words).slice(0, 8), 16) % most;

const EARTH_RADIUS_KM = 6371;
const radians = (degrees: number) => (degrees * Math.PI) / 180;

export interface Pin {
  latitude: number;
  longitude: number;
}

export function distanceKm(a: Pin, b: Pin): number {
  const h =
    Math.sin(radians(b.latitude - a.latitude) / 2) ** 2 +
    Math.cos(radians(a.latitude)) *
      Math.cos(radians(b.latitude)) *
      Math.sin(radians(b.longitude - a.longitude) / 2) ** 2;
  return Math.round(2 * EARTH_RADIUS_KM * Math.asin(Math.sqrt(h)) * 10) / 10;
}
