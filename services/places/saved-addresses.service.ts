import { z } from 'zod';

import type { MapPoint } from '@/platform/map.types';
import { apiClient } from '@/services/http/api-client.service';
import { addOnce, deleteFrom, saveInTurn } from '@/services/http/send-once';
import { answerList } from '@/services/http/service-answer';
import type { KnownPlace } from '@/services/places/job-place';
import { pathSegment } from '@/utils/path-segment';
import { number } from '@/utils/record-fields';
import { readRecords } from '@/utils/records';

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
  TEXT_NAMES.every((name) => (saved[name] ?? '') === (fields[name] ?? ''));

/** They stand for one place: the street of one phone with the pin of another would lead to the wrong door. */
const PLACE_NAMES = [
  'fullAddress',
  'barangay',
  'city',
  'province',
  'latitude',
  'longitude',
] as const satisfies readonly (keyof SavedAddressFields)[];
const OTHER_NAMES = [
  ...TEXT_NAMES.filter((name) => !(PLACE_NAMES as readonly string[]).includes(name)),
  'isDefault' as const,
];

/** What was changed here. Another phone of the account may have changed the rest since it was read. */
function changesOf(known: SavedAddress, fields: SavedAddressFields): Partial<SavedAddressFields> {
  const isChanged = (name: keyof SavedAddressFields) =>
    (known[name] ?? '') !== (fields[name] ?? '');
  const changed = [
    ...(PLACE_NAMES.some(isChanged) ? PLACE_NAMES : []),
    ...OTHER_NAMES.filter(isChanged),
  ];
  return Object.fromEntries(changed.map((name) => [name, fields[name]]));
}

const holds = (saved: SavedAddress, changes: Partial<SavedAddressFields>) =>
  Object.entries(changes).every(
    ([name, value]) => (saved[name as keyof SavedAddressFields] ?? '') === (value ?? ''),
  );

export const createAddress = (fields: SavedAddressFields): Promise<SavedAddress | null> =>
  addOnce(
    {
      what: 'add an address',
      send: async () => addressSchema.parse((await apiClient.post(ADDRESSES, fields)).data?.data),
      held: getAddresses,
    },
    (made) => isSamePlace(made, fields),
  );

export const updateAddress = async (
  known: SavedAddress,
  fields: SavedAddressFields,
): Promise<SavedAddress> => {
  const path = `${ADDRESSES}/${pathSegment(known.id)}`;
  const changes = changesOf(known, fields);
  if (Object.keys(changes).length === 0) return known;
  return saveInTurn(
    path,
    changes,
    async () => addressSchema.parse((await apiClient.patch(path, changes)).data?.data),
    async () =>
      (await getAddresses()).find((saved) => saved.id === known.id && holds(saved, changes)) ??
      null,
  );
};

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
