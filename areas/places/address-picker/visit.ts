/** One visit of the address picker: what the customer has typed, picked and pinned so far, and what each step makes of it. */
import { ADDRESS_PICKER_WORDS } from '@/areas/places/address-picker/address-picker-copy';
import {
  areaAtPin,
  areasNamed,
  centreOfTown,
  typedStreet,
  type Areas,
  type Town,
} from '@/areas/places/address-picker/place-in-text';
import type { MapPoint, MapRegion } from '@/platform/map';
import type { SuggestedAddress } from '@/services/places/address-suggestions.service';
import { distanceKm } from '@/services/places/map-distance';
import {
  isSameMunicipalityName,
  matchConfiguredAreasForQuery,
  townAtPin,
} from '@/services/places/ph-place-matching';
import { hasPin, type SavedAddress } from '@/services/places/saved-addresses.service';
import { centreOf } from '@/services/places/service-areas.service';
import type { WaitlistPlace } from '@/services/places/waitlist-flow.store';
import { addressLine } from '@/utils/address-line';

interface PickedPlace {
  /** The street, building or landmark line; empty while the search field tells it. */
  address: string;
  city: string;
  province: string;
  /** The place belongs to this text: while the search field holds it, the place is current. */
  searchTextAtSelection: string;
  source?: 'google' | 'saved';
  /** A suggestion that has no pin yet. */
  previewText?: true;
}

export interface AreaResult {
  id: string;
  address: string;
  city: string;
  province: string;
  centre: MapPoint;
}

export interface Visit {
  searchText: string;
  place: PickedPlace | null;
  pin: MapPoint | null;
  /** A chosen saved address that has no pin. */
  pendingSaved: Pick<SavedAddress, 'fullAddress' | 'city' | 'province'> | null;
  /** Of a chosen saved address whose own pin still stands. */
  savedAddressId: string | null;
  barangay: string;
  /** The search text under which the barangay was last set. */
  barangayOwner: string;
  areaResults: AreaResult[];
  searchMessage: string;
  /** Metres, of a pin that came from the device. */
  accuracy: number | null;
  /** Found to lie in no area; offered to the waiting list until the next check. */
  outsidePlace: WaitlistPlace | null;
  /** Where the map is to go; each new object moves it. */
  view: MapRegion | null;
}

export const EMPTY_VISIT: Visit = {
  searchText: '',
  place: null,
  pin: null,
  pendingSaved: null,
  savedAddressId: null,
  barangay: '',
  barangayOwner: '',
  areaResults: [],
  searchMessage: '',
  accuracy: null,
  outsidePlace: null,
  view: null,
};

const CLEARED = {
  pendingSaved: null,
  savedAddressId: null,
  accuracy: null,
  areaResults: [],
  searchMessage: '',
} satisfies Partial<Visit>;

const UNPICKED = {
  place: null,
  pin: null,
  savedAddressId: null,
  accuracy: null,
  barangay: '',
} satisfies Partial<Visit>;

const closeTo = ({ latitude, longitude }: MapPoint): MapRegion => ({
  latitude,
  longitude,
  latitudeDelta: 0.01,
  longitudeDelta: 0.01,
});

/** Brings the map to a town, so that no tap puts its address into the one shown before. */
function showing(town: Town, areas: Areas): Partial<Visit> {
  const centre = centreOfTown(town, areas);
  return centre ? { view: closeTo(centre) } : {};
}

export const streetLine = ({ place, pendingSaved, searchText }: Visit, areas: Areas): string =>
  (place?.address || pendingSaved?.fullAddress || typedStreet(searchText, areas)).trim();

export const STREET_MISSING = 'Add the street, building or landmark.';

export function missingStep(visit: Visit, areas: Areas): string | null {
  if (!visit.place) return 'Search, use your location, or tap the map.';
  if (!visit.pin) return ADDRESS_PICKER_WORDS.exactPin;
  if (!visit.barangay.trim()) return 'Add the barangay.';
  return streetLine(visit, areas) ? null : STREET_MISSING;
}

export const hasUnsavedTyping = ({ searchText, barangay, savedAddressId }: Visit): boolean =>
  Boolean(searchText.trim()) || (Boolean(barangay.trim()) && savedAddressId === null);

/** Whether the address is one whose spot the customer finds on the map: any but a saved one with its own pin. */
export const needsSpot = ({ searchText, place, savedAddressId }: Visit): boolean =>
  Boolean(searchText.trim() || place) && savedAddressId === null;

/** Nothing typed or picked yet. */
export const isUntouched = ({ pin, place, pendingSaved, searchText }: Visit): boolean =>
  !pin && !place && !pendingSaved && !searchText;

export function search(visit: Visit, areas: Areas): Visit {
  const address = visit.searchText.trim();
  const found = matchConfiguredAreasForQuery(address, areas);
  const cities = areas.map((area) => area.city).join(', ') || 'an active city';
  return {
    ...visit,
    areaResults: found.map((area) => ({
      id: area.id,
      address,
      city: area.city,
      province: area.province,
      centre: centreOf(area),
    })),
    searchMessage: found.length
      ? ''
      : `We could not match that address to an active service area. Try including one of: ${cities}.`,
  };
}

export function chooseSuggestion(visit: Visit, suggested: SuggestedAddress, areas: Areas): Visit {
  const { fullAddress, barangay } = suggested;
  const town = { city: suggested.city ?? '', province: suggested.province ?? '' };
  return {
    ...visit,
    ...CLEARED,
    searchText: fullAddress,
    place: {
      address: '',
      ...town,
      searchTextAtSelection: fullAddress,
      source: 'google',
      previewText: true,
    },
    pin: null,
    barangay: barangay ?? '',
    barangayOwner: fullAddress,
    ...showing(town, areas),
  };
}

export function chooseAreaResult(visit: Visit, result: AreaResult, areas: Areas): Visit {
  const { searchText } = visit;
  return {
    ...visit,
    ...CLEARED,
    place: {
      address: typedStreet(searchText, areas),
      city: result.city,
      province: result.province,
      searchTextAtSelection: searchText,
    },
    pin: null,
    barangay: '',
    barangayOwner: searchText,
    view: closeTo(result.centre),
  };
}

/** The one town that the text names, unless the picked place, or else the map, is there already. */
function townMovedTo({ searchText, place, view }: Visit, areas: Areas) {
  const besideStreet = place?.address !== '';
  const [town, another] = areasNamed(searchText, areas, besideStreet);
  if (!town || another || place?.city === '') return null;
  const at = place ?? (view && townAtPin(view, '', areaAtPin(view, '', areas)));
  return at && isSameMunicipalityName(at.city, town.city) ? null : town;
}

export function type(visit: Visit, searchText: string, areas: Areas): Visit {
  const typed: Visit = {
    ...visit,
    searchText,
    pendingSaved: null,
    areaResults: [],
    searchMessage: '',
  };
  // A saved address or a suggestion is whole: other words are another address, which needs a pin of its own.
  const isAnother = visit.place?.source === 'saved' || visit.place?.previewText;
  const next = isAnother ? { ...typed, ...UNPICKED, barangayOwner: searchText } : typed;
  const { place } = next;

  const town = townMovedTo(next, areas);
  if (town) {
    const view = closeTo(centreOf(town));
    if (!place) return { ...next, view };
    const { city, province } = town;
    return {
      ...next,
      ...UNPICKED,
      place: { address: '', city, province, searchTextAtSelection: searchText },
      barangayOwner: searchText,
      view,
    };
  }
  // A street that came from this field goes on following it: a house number added after the pin must count.
  if (place?.address)
    return { ...next, place: { ...place, address: typedStreet(searchText, areas) } };
  return next;
}

export function chooseSaved(visit: Visit, saved: SavedAddress, areas: Areas): Visit {
  const { fullAddress, barangay, city, province } = saved;
  const { searchText } = visit;
  if (!hasPin(saved)) {
    const text = addressLine(fullAddress, barangay, city, province);
    return {
      ...visit,
      ...CLEARED,
      searchText: text,
      place: null,
      pin: null,
      pendingSaved: { fullAddress, city, province },
      barangay,
      barangayOwner: text,
      searchMessage: 'Set the pin for this address: use your location or tap the map.',
      ...showing({ city, province }, areas),
    };
  }
  const pin = { latitude: saved.latitude, longitude: saved.longitude };
  return {
    ...visit,
    ...CLEARED,
    place: {
      address: fullAddress,
      city,
      province,
      searchTextAtSelection: searchText,
      source: 'saved',
    },
    pin,
    savedAddressId: saved.id,
    barangay,
    barangayOwner: searchText,
    view: closeTo(pin),
  };
}

/** A device further from the pin than this, in kilometres, is at another place. */
const SAME_PLACE_KM = 1;

/**
 * Whoever asks where they are doesn't mean the address that is shown when they are far from it: its street with the pin of
 * another place would send people to the wrong door.
 */
function withoutFarPlace(visit: Visit, at: MapPoint, accuracy: number | null): Visit {
  const { pin, place, pendingSaved } = visit;
  if (!pin || pendingSaved) return visit;
  const centre = { centerLat: pin.latitude, centerLng: pin.longitude };
  const away = distanceKm(at.latitude, at.longitude, centre);
  if (away <= SAME_PLACE_KM + (accuracy ?? 0) / 1000) return visit;
  return { ...visit, place: null, barangay: place?.source === 'saved' ? '' : visit.barangay };
}

/** So many kilometres from the middle of a town, a pin isn't meant to lie in it. */
const TOWN_REACH_KM = 25;

function isFarFromTown(pin: MapPoint, town: Town, areas: Areas): boolean {
  const centre = centreOfTown(town, areas);
  if (!centre) return false;
  const { latitude: centerLat, longitude: centerLng } = centre;
  return distanceKm(pin.latitude, pin.longitude, { centerLat, centerLng }) > TOWN_REACH_KM;
}

/** The pin stands somewhere new. What was known of the place stays, as far as it belongs to the same text. */
export function setPin(
  before: Visit,
  pin: MapPoint,
  areas: Areas,
  device?: { accuracy: number | null },
): Visit {
  const visit = device ? withoutFarPlace(before, pin, device.accuracy) : before;
  const { searchText, place, pendingSaved, barangayOwner } = visit;
  const current = place?.searchTextAtSelection === searchText ? place : null;
  const source = pendingSaved ? 'saved' : current?.source;
  // The town of a place that the last pin gave lay there. One that was suggested counts near it, one that was saved always.
  const hasOwnTown =
    current?.source === 'saved' ||
    (current?.source === 'google' && !isFarFromTown(pin, current, areas));
  const given = [pendingSaved, hasOwnTown ? current : null].find((known) => known?.city);
  const { city, province } = given ?? townAtPin(pin, searchText, areaAtPin(pin, searchText, areas));
  return {
    ...visit,
    ...CLEARED,
    pendingSaved,
    place: {
      address: current?.address || pendingSaved?.fullAddress || typedStreet(searchText, areas),
      city,
      province,
      searchTextAtSelection: searchText,
      ...(source ? { source } : {}),
    },
    pin,
    barangay: barangayOwner === searchText ? visit.barangay : '',
    barangayOwner: searchText,
    ...(device ? { accuracy: device.accuracy, view: closeTo(pin) } : {}),
  };
}
