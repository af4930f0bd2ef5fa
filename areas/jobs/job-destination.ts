import type { Booking } from '@/services/bookings/booking.types';

type JobPlace = Partial<
  Pick<
    Booking,
    'address' | 'addressHidden' | 'barangay' | 'city' | 'province' | 'latitude' | 'longitude'
  >
>;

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
  links: { google: string; waze: string } | null;
}

const joined = (...parts: (string | null | undefined)[]): string =>
  parts
    .map((part) => (part ?? '').trim())
    .filter(Boolean)
    .join(', ');

const isWithin = (value: number | null | undefined, most: number): value is number =>
  typeof value === 'number' && Math.abs(value) <= most;

/** Where a job is, and the ways to it in other apps. */
export function resolveJobDestination(job: JobPlace | null | undefined): JobDestination {
  const { address, barangay, city, province, latitude, longitude } = job ?? {};
  const addressHidden = job?.addressHidden === true;
  const locality = joined(barangay, city);
  const area = joined(locality, province);
  const street = addressHidden ? '' : joined(address);
  const fullAddress = street && joined(street, area);
  const hasPin = !addressHidden && isWithin(latitude, 90) && isWithin(longitude, 180);
  const pin = hasPin ? `${latitude},${longitude}` : null;
  return {
    addressHidden,
    locality,
    area,
    shortAddress: street && joined(street, locality),
    fullAddress,
    pin,
    links: linksTo(pin, fullAddress),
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
