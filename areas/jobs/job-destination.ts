import type { Booking } from '@/services/bookings/booking.types';
import type { KnownPlace } from '@/services/places/job-place';
import { distanceKm, type MapCircle } from '@/services/places/map-distance';
import { resolveMunicipalityFromCoordinates } from '@/services/places/ph-place-matching';
import { addressLine } from '@/utils/address-line';

export interface JobDestination {
  /** The service keeps the address back. */
  addressHidden: boolean;
  /** Barangay and city. */
  locality: string;
  /** The locality and its province. */
  area: string;
  /** Empty while no street is known. */
  shortAddress: string;
  fullAddress: string;
  /** "10.3157,123.8854" */
  pin: string | null;
  /** The way there is looked up by the written address. */
  isWritten: boolean;
  links: { google: string; waze: string } | null;
}

const joined = (...parts: (string | null | undefined)[]): string =>
  parts
    .map((part) => (part ?? '').trim())
    .filter(Boolean)
    .join(', ');

const isWithin = (value: number | null | undefined, most: number): value is number =>
  typeof value === 'number' && Math.abs(value) <= most;

const SAME_POINT_KM = 0.02;

/** A visitor who typed the address gave no pin: what stands in its place is the middle of the town. */
const isTownCentre = (latitude: number, longitude: number, areas: readonly MapCircle[]): boolean =>
  areas.some((area) => distanceKm(latitude, longitude, area) < SAME_POINT_KM) ||
  resolveMunicipalityFromCoordinates(latitude, longitude, SAME_POINT_KM) !== null;

/** Where a job is, and the ways to it in other apps. `areas`: those in which the service works. */
export function resolveJobDestination(
  job: (KnownPlace & Pick<Booking, 'addressHidden'>) | null | undefined,
  areas: readonly MapCircle[] = [],
): JobDestination {
  const { address, barangay, city, province, latitude, longitude } = job ?? {};
  const addressHidden = job?.addressHidden === true;
  const locality = joined(barangay, city);
  const area = joined(locality, province);
  const street = addressHidden ? '' : joined(address);
  const fullAddress = street && addressLine(street, barangay, city, province);
  const hasPin = !addressHidden && isWithin(latitude, 90) && isWithin(longitude, 180);
  const pin = hasPin ? `${latitude},${longitude}` : null;
  const isWritten = fullAddress !== '' && (!hasPin || isTownCentre(latitude, longitude, areas));
  return {
    addressHidden,
    locality,
    area,
    shortAddress: street && addressLine(street, barangay, city),
    fullAddress,
    pin,
    isWritten,
    links: linksTo(isWritten ? null : pin, fullAddress),
  };
}

function linksTo(pin: string | null, address: string): JobDestination['links'] {
  if (!pin && !address) return null;
  const words = encodeURIComponent(address);
  return {
    google: `https://www.google.com/maps/dir/?api=1&destination=${pin ?? words}`,
    waze: `https://waze.com/ul?${pin ? `ll=${pin}` : `q=${words}`}&navigate=yes`,
  };
}
