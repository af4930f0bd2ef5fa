/** What a customer types about an address, and what becomes of its pin. All pure functions. */
import { EXACT_ENOUGH, type Position } from '@/areas/places/useLocation';
import type { MapPoint } from '@/platform/map.types';
import { ApiError } from '@/services/http/api-client.service';
import { getErrorMessage } from '@/services/http/error-message';
import { tellsWhatToDo } from '@/services/http/send-once';
import { townAtPin } from '@/services/places/ph-place-matching';
import { hasPin, type SavedAddress } from '@/services/places/saved-addresses.service';

const PIN_SAVED_LINE = 'Pin saved';
export const NO_PIN_LINE = 'No pin yet. Needed before booking here.';
const PIN_CLEARED_LINE = 'Address details changed. Verify the exact service location again.';

const SHORTEST_ADDRESS = 5;

/** All but the pin, which has rules of its own. */
export type Draft = Omit<SavedAddress, 'id' | keyof MapPoint>;

/** What came of the last press on "Use current location". */
export type Capture = {
  pin: MapPoint | null;
  areaName: string;
  /** Whole metres, when the phone says. */
  accuracy: number | null;
  message: string;
  /** A place that isn't served. */
  outside: MapPoint | null;
};

export const NO_CAPTURE: Capture = {
  pin: null,
  areaName: '',
  accuracy: null,
  message: '',
  outside: null,
};

const PLACE_TEXTS = ['fullAddress', 'barangay', 'city', 'province'] as const;

export const newDraft = (isFirst: boolean): Draft => ({
  label: 'Home',
  fullAddress: '',
  barangay: '',
  city: '',
  province: '',
  notes: null,
  isDefault: isFirst,
});

export function draftOf({ id: _, latitude: __, longitude: ___, ...draft }: SavedAddress): Draft {
  return draft;
}

/** As it is sent. What is left out stays on the service, so what was emptied there has to go as null. */
export function fieldsToSave(draft: Draft, pin: MapPoint | null, isNew: boolean) {
  const none = isNew ? undefined : null;
  const typed = Object.entries(draft).map(([name, value]) => [
    name,
    typeof value === 'boolean' ? value : value?.trim() || none,
  ]);
  const fields: Draft = Object.fromEntries(typed);
  return { ...fields, ...(pin ?? { latitude: none, longitude: none }) };
}

/** Whether going back would lose something. A label or the default switch alone is no new address. */
export function hasChanges(draft: Draft, address: SavedAddress | null, { pin }: Capture): boolean {
  if (pin) return true;
  const { label: _, isDefault: __, ...texts } = draft;
  if (!address) return Object.values(texts).some((text) => text?.trim());
  return (Object.keys(draft) as (keyof Draft)[]).some(
    (name) => (draft[name] ?? '') !== (address[name] ?? ''),
  );
}

const plain = (text: string) => text.trim().replace(/\s+/g, ' ').toLowerCase();

const samePlace = (a: Draft, b: Draft): boolean =>
  PLACE_TEXTS.every((name) => plain(a[name]) === plain(b[name]));

/** The pin that is saved. One that was saved before belongs to the words that it was saved with. */
export function pinOf(draft: Draft, address: SavedAddress | null, capture: Capture) {
  if (capture.pin) return { pin: capture.pin, isDropped: false };
  if (!address || !hasPin(address)) return { pin: null, isDropped: false };
  const { latitude, longitude } = address;
  return samePlace(draft, address)
    ? { pin: { latitude, longitude }, isDropped: false }
    : { pin: null, isDropped: true };
}

type Line = { text: string; isWarning: boolean };
const warning = (text: string): Line => ({ text, isWarning: true });

export function pinLine(
  { pin, isDropped }: ReturnType<typeof pinOf>,
  capture: Capture,
  locationProblem: string,
): Line {
  if (capture.message) return warning(capture.message);
  if (locationProblem) return warning(locationProblem);
  if (isDropped) return warning(PIN_CLEARED_LINE);
  if (!pin) return warning(NO_PIN_LINE);

  const { areaName, accuracy } = capture;
  const saved = areaName ? `${PIN_SAVED_LINE} in ${areaName}` : PIN_SAVED_LINE;
  if (accuracy === null) return { text: `${saved}.`, isWarning: false };
  return accuracy <= EXACT_ENOUGH
    ? { text: `${saved}, about ${accuracy} m.`, isWarning: false }
    : warning(`${saved}, about ${accuracy} m off. Try again near the door.`);
}

/** The town of a position, as far as the customer hasn't typed it. */
export function townAt(
  draft: Draft,
  position: Position,
  area: { city: string; province: string },
): Pick<Draft, 'city' | 'province'> {
  const town = townAtPin(position, [draft.city, draft.fullAddress].join(', '), area);
  return {
    city: draft.city.trim() || town.city,
    province: draft.province.trim() || town.province,
  };
}

/** What keeps the address from being saved. */
export function problemOf(draft: Draft): string | null {
  if (PLACE_TEXTS.some((name) => !draft[name].trim()))
    return 'Fill in the address, barangay, city and province.';
  return draft.fullAddress.trim().length < SHORTEST_ADDRESS
    ? `Full address must be at least ${SHORTEST_ADDRESS} characters.`
    : null;
}

export const addressSaveErrorMessage = (error: unknown, fallback: string): string =>
  tellsWhatToDo(error) || (error instanceof ApiError && error.body?.error)
    ? getErrorMessage(error, fallback)
    : fallback;
