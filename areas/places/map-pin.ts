type MapPinResult =
  | { kind: 'pin'; latitude: number; longitude: number }
  /** Coordinates, but none in the Philippines. */
  | { kind: 'outside' }
  | { kind: 'unreadable' };

const NUMBER = String.raw`(-?\d{1,3}\.\d+)`;

/** What map links write coordinates as, the most exact first: the place itself, what was searched, the view. */
const LINK_FORMS = [
  new RegExp(`!3d${NUMBER}!4d${NUMBER}`),
  new RegExp(String.raw`[?&](?:q|query|ll|destination)=${NUMBER},\s*${NUMBER}`),
  new RegExp(`@${NUMBER},${NUMBER}`),
];

export const isInsidePhilippines = (latitude: number, longitude: number): boolean =>
  latitude >= 4.5 && latitude <= 21.5 && longitude >= 116 && longitude <= 127.5;

const pinAt = (latitude: number, longitude: number): MapPinResult =>
  isInsidePhilippines(latitude, longitude)
    ? { kind: 'pin', latitude, longitude }
    : { kind: 'outside' };

/** Reads the pin out of a pasted map link, or out of any text with two decimal numbers in it. */
export function parseMapPin(text: string): MapPinResult {
  for (const form of LINK_FORMS) {
    const found = form.exec(text);
    if (found) return pinAt(Number(found[1]), Number(found[2]));
  }
  const numbers = Array.from(text.matchAll(new RegExp(NUMBER, 'g')), ([number]) => Number(number));
  if (numbers.length < 2) return { kind: 'unreadable' };
  for (const [index, longitude] of numbers.entries()) {
    const latitude = numbers[index - 1];
    const pin = latitude === undefined ? null : pinAt(latitude, longitude);
    if (pin?.kind === 'pin') return pin;
  }
  return { kind: 'outside' };
}
