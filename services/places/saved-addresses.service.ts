import { z } from 'zod';

import type { MapPoint } from '@/platform/map.types';
import { apiClient } from '@/services/http/api-client.service';
import { isRefusedForGood } from '@/services/http/lost-answer';
import { addOnce, deleteFrom, saveInTurn } from '@/services/http/send-once';
import { answerList } from '@/services/http/service-answer';
import type { KnownPlace } from '@/services/places/job-place';
import { pathSegment } from '@/utils/path-segment';
import { number } from '@/utils/record-fields';
import { readRecords } from '@/utils/records';
import { isSameValue } from '@/utils/same-value';

const text = z.string().catch('');
const coordinate = number().transform((value) => value ?? null);

/** What the customer typed of it. */
const texts = {
  /** "Home", "Work" or "Other". */
  label: z.string().catch('Other'),
  fullAddress: text,
  barangay: text,
  city: text,
  province: text,
  /** Directions for the Service Provider. */
  notes: z.string().nullable().catch(null),
};
const TEXT_NAMES = Object.keys(texts) as (keyof typeof texts)[];

const addressSchema = z.object({
  id: z.string(),
  ...texts,
  latitude: coordinate,
  longitude: coordinate,
  isDefault: z.boolean().catch(false),
});

export type SavedAddress = z.infer<typeof addressSchema>;

type MayBeLeftOut = 'notes' | keyof MapPoint;
type SavedAddressFields = Omit<SavedAddress, 'id' | MayBeLeftOut> &
  Partial<Pick<SavedAddress, MayBeLeftOut>>;

export const SAVED_ADDRESSES_QUERY_KEY = ['addresses'] as const;

const ADDRESSES = '/api/v1/addresses';

export const getAddresses = async (): Promise<SavedAddress[]> =>
  readRecords(addressSchema, answerList(await apiClient.get(ADDRESSES)));

const isSamePlace = (saved: SavedAddress, fields: SavedAddressFields) =>
  hasPin(saved) === hasPin(fields) &&
  TEXT_NAMES.every((name) => isSameValue(saved[name], fields[name]));

type FieldName = keyof SavedAddressFields;

/** Where it is: half of one place and half of another would be nowhere. */
const PLACE: ReadonlySet<FieldName> = new Set<FieldName>([
  'fullAddress',
  'barangay',
  'city',
  'province',
  'latitude',
  'longitude',
]);

const namesIn = (fields: Partial<SavedAddressFields>) => Object.keys(fields) as FieldName[];

/** What a save without an answer has asked for: it may arrive yet, so that the next one has to say these again. */
const unheard = new WeakMap<SavedAddress, readonly FieldName[]>();

/** Another phone of the same person may have changed the rest since. */
function changedFields(
  known: SavedAddress,
  fields: SavedAddressFields,
): Partial<SavedAddressFields> {
  const isChanged = (name: FieldName) =>
    unheard.get(known)?.includes(name) || !isSameValue(known[name], fields[name]);
  const hasMoved = [...PLACE].some(isChanged);
  const names = namesIn(fields).filter((name) => (PLACE.has(name) ? hasMoved : isChanged(name)));
  return Object.fromEntries(names.map((name) => [name, fields[name]]));
}

export const createAddress = (fields: SavedAddressFields): Promise<SavedAddress | null> =>
  addOnce(
    {
      what: 'add an address',
      send: async () => addressSchema.parse((await apiClient.post(ADDRESSES, fields)).data?.data),
      held: getAddresses,
    },
    (made) => isSamePlace(made, fields),
  );

/** `known`: as it was when the person began to change it. Null where they have changed nothing. */
export async function updateAddress(
  known: SavedAddress,
  fields: SavedAddressFields,
): Promise<SavedAddress | null> {
  const changes = changedFields(known, fields);
  const names = namesIn(changes);
  if (names.length === 0) return null;
  const path = `${ADDRESSES}/${pathSegment(known.id)}`;
  const isSaved = (saved: SavedAddress) =>
    saved.id === known.id && names.every((name) => isSameValue(saved[name], changes[name]));
  try {
    const saved = await saveInTurn(
      path,
      changes,
      async () => addressSchema.parse((await apiClient.patch(path, changes)).data?.data),
      async () => (await getAddresses()).find(isSaved) ?? null,
    );
    unheard.delete(known);
    return saved;
  } catch (failure) {
    if (!isRefusedForGood(failure)) unheard.set(known, names);
    throw failure;
  }
}

export const deleteAddress = (id: string): Promise<unknown> =>
  deleteFrom(ADDRESSES, id, getAddresses);

type Pinned<Address> = Address & MapPoint;

export const hasPin = <Address extends Pick<KnownPlace, keyof MapPoint>>(
  address: Address,
): address is Pinned<Address> =>
  Number.isFinite(address.latitude) && Number.isFinite(address.longitude);

/** Where a job goes while the customer has chosen nothing else: the default address, if it has a pin. */
export function pickJobAddress(
  addresses: readonly SavedAddress[] | null | undefined,
): Pinned<SavedAddress> | null {
  if (!Array.isArray(addresses)) return null;
  const pinned = (addresses as readonly SavedAddress[]).filter(hasPin);
  return pinned.find((address) => address.isDefault) ?? pinned[0] ?? null;
}
