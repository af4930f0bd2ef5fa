import { randomUUID } from 'node:crypto';
import { z } from 'zod';

import { type Call, notFound, Refusal, type Routes } from '../routes';
import type { WaitingRecord } from '../world';
import { townArea } from './places/areas';

const CONSENT_VERSION = 'waiting-list-2026-05';
const MARKETING_VERSION = 'marketing-2026-05';

const mine = (call: Call) => {
  const { id, phone, email } = call.account();
  return call.world.waitingList.filter(
    (entry) =>
      entry.accountId === id ||
      (phone && entry.phone === phone) ||
      (email && entry.email === email.toLowerCase()),
  );
};

const shown = (call: Call, entry: WaitingRecord) => {
  const town = call.world.towns.find(({ id }) => id === entry.localityId);
  const area = townArea(call.world, town);
  const areaOpen = area?.status === 'open';
  return {
    id: entry.id,
    role: entry.role,
    cityMunicipality: entry.cityMunicipality,
    province: entry.province,
    services: call.world.catalogue.categories
      .filter((category) => entry.serviceCategoryIds.includes(category.id))
      .map((category) => ({ name: category.customerLabel ?? category.name })),
    firstSubmittedAt: entry.firstSubmittedAt,
    areaStatus: areaOpen ? 'open' : 'planned',
    areaOpen,
    status: 'waiting',
  };
};

export const waitingListRoutes: Routes = {
  'GET /waitlist/consent-text': ({ query }) => ({
    data: {
      enabled: true,
      purpose: {
        body: 'Dalvenora may keep these details to tell me when it opens in my area.',
        version: CONSENT_VERSION,
        status: 'approved',
        pendingAttorney: false,
      },
      ...(query.role === 'provider'
        ? {}
        : {
            marketing: {
              body: 'Send me offers too.',
              version: MARKETING_VERSION,
              status: 'approved',
              pendingAttorney: false,
            },
          }),
      privacyNotice: {
        body: 'We keep your name, contact and town until we have told you that we opened, or until you ask us to remove them. We never sell them.',
        status: 'approved',
        pendingAttorney: false,
      },
      wishMaxChars: 300,
      formToken: randomUUID(),
    },
  }),

  'POST /waitlist': (call) => {
    const { website, ...asked } = call.read(
      z.object({
        role: z.enum(['customer', 'provider']),
        fullName: z.string().trim().min(1).max(200),
        localityId: z.string(),
        province: z.string(),
        cityMunicipality: z.string(),
        phone: z.string().optional(),
        email: z.string().optional(),
        serviceCategoryIds: z.array(z.string()),
        consentVersion: z.literal(CONSENT_VERSION),
        reason: z.string().optional(),
        lat: z.number().optional(),
        website: z.string().default(''),
      }),
    );
    // People never see that field. Whoever fills it learns nothing.
    if (website) return { data: { received: true } };
    if (!asked.phone && !asked.email)
      throw new Refusal(422, 'contact_required', 'Add a mobile number or an email.');
    const town = call.world.towns.find(({ id }) => id === asked.localityId);
    const area = townArea(call.world, town);
    if (
      asked.role === 'customer' &&
      area?.status === 'open' &&
      !asked.reason &&
      asked.lat === undefined
    ) {
      throw new Refusal(
        409,
        'area_open',
        `Dalvenora is already open in ${asked.cityMunicipality}.`,
      );
    }
    const { world } = call;
    const known = world.waitingList.find(
      (entry) =>
        entry.role === asked.role &&
        entry.localityId === asked.localityId &&
        ((asked.phone && entry.phone === asked.phone) ||
          (asked.email && entry.email === asked.email)),
    );
    if (known) Object.assign(known, asked);
    else {
      const accountId = call.visitor()?.id ?? null;
      world.waitingList.push({
        ...asked,
        id: randomUUID(),
        accountId,
        firstSubmittedAt: new Date().toISOString(),
      });
    }
    return { data: { received: true } };
  },

  // Says the same whether there was an entry or not.
  'POST /waitlist/remove': (call) => {
    const { phone, email } = call.read(
      z.object({ phone: z.string().optional(), email: z.string().optional() }),
    );
    call.world.waitingList = call.world.waitingList.filter(
      (entry) => !(phone && entry.phone === phone) && !(email && entry.email === email),
    );
    return { data: { received: true } };
  },

  'GET /me/waitlist': (call) => ({ data: mine(call).map((entry) => shown(call, entry)) }),

  'DELETE /me/waitlist/:id': (call) => {
    const entry = mine(call).find((item) => item.id === call.params.id);
    if (!entry) throw notFound('Entry');
    call.world.waitingList = call.world.waitingList.filter((item) => item !== entry);
    return { data: { removed: true } };
  },
};
