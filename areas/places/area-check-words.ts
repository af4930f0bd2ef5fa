import type { WaitlistRole } from '@/services/places/waitlist.service';

export const AREA_CHECK_JUST_OUTSIDE =
  "This address is just outside where we work right now. Join the waiting list and we'll notify you when we open there.";
export const AREA_CHECK_JUST_OUTSIDE_LIST_CLOSED =
  "This address is just outside where we work right now. Our waiting list isn't open yet. Please check back soon.";
export const AREA_CHECK_ADDRESS_AT_SEND = "We'll check your exact address when you send a request.";

/** `locationOnTop`: the button that reads the location stands above the form, not beside this message. */
export function areaCheckNeedsPinMessage(
  city: string,
  locationOnTop: boolean,
  listOpen: boolean,
): string {
  const wayOn = locationOnTop ? 'Tap "Use my location" above' : 'Use your location';
  const end = listOpen ? ', or join the waiting list.' : '.';
  return `We haven't mapped ${city.trim() || 'this place'} yet, so we need your exact spot to check. ${wayOn}${end}`;
}

/** `servicePicked`: somebody who came with a choice of service hears about that, not about the place alone. */
export function areaCheckOpenMessage(
  place: string,
  role: WaitlistRole,
  servicePicked: boolean,
): string {
  if (role === 'provider') {
    return servicePicked
      ? `You can start an application in ${place}.`
      : `Great news! We're looking for Service Providers in ${place}.`;
  }
  return servicePicked
    ? `Check the exact service address before sending a request in ${place}.`
    : `Great news! Dalvenora is open in ${place}.`;
}

export const AREA_CHECK_PROBLEMS = {
  listClosed: 'The waiting list for this area is closed for now. You can check another area.',
  serviceUnavailable: 'This service is currently unavailable here. Choose another service or area.',
  unconfirmed: 'We couldn’t confirm this service and area yet. Try another area.',
  unknownPlace: 'We couldn’t find this place in our list. Choose another city or town.',
  failed: "We couldn't check your area. Please try again.",
  locationDenied: 'Allow location access, or choose your province and city instead.',
  locationFailed: "Couldn't get your location. Choose your province and city instead.",
} as const;
