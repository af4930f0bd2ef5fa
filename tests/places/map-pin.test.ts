import { isInsidePhilippines, parseMapPin } from '@/areas/places/map-pin';
import { isOutsideMarket, pinWithin } from '@/areas/places/outside-market';

const pin = (latitude: number, longitude: number) => ({ kind: 'pin', latitude, longitude });

it.each([
  ['10.3157, 123.8854', pin(10.3157, 123.8854)],
  // The place itself counts, not the view around it.
  ['https://maps.test/place/X/@14.5,121.0,15z/data=!3d10.31!4d123.88', pin(10.31, 123.88)],
  ['https://maps.test/?api=1&query=10.31,%20x', { kind: 'unreadable' }],
  ['https://maps.test/?q=10.31, 123.88', pin(10.31, 123.88)],
  ['https://maps.test/@48.85,2.35,12z 10.31 123.88', { kind: 'outside' }],
  ['5.5 10.31 123.88', pin(10.31, 123.88)],
  ['48.85 2.35', { kind: 'outside' }],
  ['10, 123', { kind: 'unreadable' }],
  ['', { kind: 'unreadable' }],
])('reads the pin of "%s"', (text, expected) => {
  expect(parseMapPin(text)).toEqual(expected);
});

it.each([
  [4.5, 116, true],
  [21.5, 127.5, true],
  [4.49, 120, false],
  [10, 127.51, false],
])('knows whether %d, %d is in the Philippines', (latitude, longitude, inside) => {
  expect(isInsidePhilippines(latitude, longitude)).toBe(inside);
});

it('counts a pin beyond a market’s circle as outside', () => {
  const market = { centerLat: 10.3157, centerLng: 123.8854, radiusKm: 5 };
  expect(isOutsideMarket(10.35, 123.8854, market)).toBe(false);
  expect(isOutsideMarket(10.37, 123.8854, market)).toBe(true);
  expect(isOutsideMarket(7, 125, { ...market, radiusKm: undefined })).toBe(false);
  const pin = { latitude: 10.35, longitude: 123.8854 };
  expect(pinWithin(pin, market)).toBe(pin);
  expect(pinWithin(pin, { ...market, radiusKm: undefined })).toBeNull();
});
