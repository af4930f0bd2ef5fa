import { randomUUID } from 'node:crypto';
import { z } from 'zod';

import type { AddressRecord } from '../../places';
import { type Call, notFound, type Routes } from '../../routes';

const Fields = z.object({
  label: z.string(),
  fullAddress: z.string().trim().min(1),
  barangay: z.string(),
  city: z.string(),
  province: z.string(),
  isDefault: z.boolean(),
  notes: z.string().nullish(),
  latitude: z.number().nullish(),
  longitude: z.number().nullish(),
});

const shown = ({ accountId: _, ...address }: AddressRecord) => address;

function mine(call: Call): AddressRecord[] {
  const { id } = call.account();
  return call.world.addresses.filter((address) => address.accountId === id);
}

function one(call: Call): AddressRecord {
  const address = mine(call).find((item) => item.id === call.params.id);
  if (!address) throw notFound('Address');
  return address;
}

/** There is one default at most. */
function settleDefault(call: Call, address: AddressRecord): void {
  if (!address.isDefault) return;
  for (const other of mine(call)) other.isDefault = other === address;
}

export const addressRoutes: Routes = {
  'GET /addresses': (call) => ({ data: mine(call).map(shown) }),

  'POST /addresses': (call) => {
    const fields = call.read(Fields);
    const address: AddressRecord = {
      ...fields,
      notes: fields.notes ?? null,
      latitude: fields.latitude ?? null,
      longitude: fields.longitude ?? null,
      isDefault: fields.isDefault || mine(call).length === 0,
      id: randomUUID(),
      accountId: call.account().id,
    };
    call.world.addresses.push(address);
    settleDefault(call, address);
    return { status: 201, data: shown(address) };
  },

  'PATCH /addresses/:id': (call) => {
    const address = one(call);
    Object.assign(address, call.read(Fields.partial()));
    settleDefault(call, address);
    return { data: shown(address) };
  },

  'DELETE /addresses/:id': (call) => {
    const address = one(call);
    call.world.addresses.splice(call.world.addresses.indexOf(address), 1);
    return { data: { deleted: true } };
  },
};
