import { z } from 'zod';

import { matches } from '../../catalogue';
import { idOf, type Pin } from '../../ids';
import { type AreaRecord, areaAt, isJustOutside, nearestArea, type TownRecord } from '../../places';
import { Refusal, type Routes } from '../../routes';
import { CLOSED_CATEGORIES, COMING_SOON_CATEGORIES, STREET_SEEDS } from '../../seed/places';
import type { World } from '../../world';

const ADDRESS_SEARCH_REVISION = 'google-v1';
const MOST_TOWNS = 12;
const MOST_SUGGESTIONS = 5;

const role = z.enum(['customer', 'provider']).default('customer');
const pinOf = (latitude?: number | null, longitude?: number | null): Pin | null =>
  latitude == null || longitude == null ? null : { latitude, longitude };

const placeOf = ({ id, name, province }: TownRecord) => ({ id, name, province });
export const townArea = ({ areas }: World, town: TownRecord | undefined): AreaRecord | null =>
  town?.centre ? areaAt(areas, town.centre) : null;

/** Whether people of this role can start there today. */
const isOpen = (area: AreaRecord | null, forRole: string): area is AreaRecord =>
  area?.status === 'open' || (area?.status === 'recruiting' && forRole === 'provider');

const categoryIds = (world: World, slugs: string[]) =>
  world.catalogue.categories.filter((item) => slugs.includes(item.slug)).map((item) => item.id);

/** Where a job is, as it is asked for. */
export const JobPlaceFields = {
  address: z.string().min(1),
  barangay: z.string(),
  city: z.string(),
  province: z.string(),
  latitude: z.number(),
  longitude: z.number(),
};

/** Where a job request at a pin goes on. */
export function requestNext(world: World, pin: Pin, categoryId: string) {
  const area = areaAt(world.areas, pin);
  if (!area) return 'choose_area';
  if (area.status !== 'open') return 'waitlist';
  if (categoryIds(world, CLOSED_CATEGORIES).includes(categoryId)) return 'choose_service';
  return categoryIds(world, COMING_SOON_CATEGORIES).includes(categoryId) ? 'waitlist' : 'continue';
}

const streetId = (line: string) => idOf('street', line).replaceAll('-', '');

const needRevision = (header: unknown) => {
  if (header === ADDRESS_SEARCH_REVISION) return;
  throw new Refusal(409, 'address_search_profile_changed', 'Address search changed. Try again.');
};

export const areaRoutes: Routes = {
  'GET /service-areas': ({ world }) => ({
    data: world.areas
      .filter((area) => area.status === 'open')
      .map(({ status: _, ...area }) => area),
  }),

  'GET /service-areas/provider-markets': ({ world }) => ({
    data: world.areas.filter((area) => area.status !== 'coming_soon'),
  }),

  'POST /service-areas/check': (call) => {
    const pin = call.read(z.object({ latitude: z.number(), longitude: z.number() }));
    const open = call.world.areas.filter((area) => area.status === 'open');
    const area = areaAt(open, pin);
    return {
      data: {
        covered: Boolean(area),
        ...(area ? { area } : {}),
        nearestArea: nearestArea(open, pin),
      },
    };
  },

  'GET /localities': ({ world, query }) => {
    if (!query.province) {
      const names = [...new Set(world.towns.map((town) => town.province))];
      return { data: { provinces: names.sort().map((name) => ({ name })) } };
    }
    const towns = world.towns.filter((town) => town.province === query.province);
    return {
      data: {
        localities: towns.map((town) => ({
          id: town.id,
          name: town.name,
          open: isOpen(townArea(world, town), query.role ?? 'customer'),
        })),
      },
    };
  },

  'GET /localities/address-provider': () => ({ data: { provider: 'directory' } }),

  'POST /localities/address-search': (call) => {
    const { q } = call.read(z.object({ q: z.string(), provider: z.string() }));
    const found = call.world.towns.filter((town) => matches(q, town.name, town.province));
    return { data: { towns: found.slice(0, MOST_TOWNS).map(placeOf) } };
  },

  'POST /coverage/lookup': (call) => {
    const { world } = call;
    const asked = call.read(
      z.object({
        role,
        localityId: z.string().optional(),
        province: z.string().optional(),
        cityMunicipality: z.string().optional(),
        lat: z.number().optional(),
        lng: z.number().optional(),
      }),
    );
    const named = world.towns.find((town) => town.id === asked.localityId);
    const pin = pinOf(asked.lat, asked.lng) ?? named?.centre ?? null;
    if (!pin)
      return {
        data: {
          open: false,
          justOutside: false,
          askForPin: true,
          place: named ? placeOf(named) : null,
        },
      };
    const area = areaAt(world.areas, pin);
    const open = isOpen(area, asked.role);
    const town = named ?? nearestTown(world, pin);
    return {
      data: {
        open,
        justOutside:
          !area && world.areas.some((item) => item.status === 'open' && isJustOutside(item, pin)),
        askForPin: false,
        place: town ? placeOf(town) : null,
        ...(open ? { areaId: area.id, areaName: area.name } : {}),
      },
    };
  },

  'POST /coverage/preview': (call) => {
    const { world } = call;
    const asked = call.read(
      z.object({ role, localityId: z.string().nullish(), serviceSlug: z.string().nullish() }),
    );
    const town = world.towns.find((item) => item.id === asked.localityId);
    const area = townArea(world, town);
    const category = world.catalogue.categories.find((item) => item.slug === asked.serviceSlug);
    const closed =
      Boolean(asked.serviceSlug) && (!category || CLOSED_CATEGORIES.includes(category.slug));
    const open = isOpen(area, asked.role);
    const start = asked.role === 'provider' ? 'start_application' : 'check_address';
    const offer = closed ? 'unavailable' : 'eligible_to_check';
    const isPlanned = Boolean(area ?? town?.centre);
    return {
      data: {
        role: asked.role,
        place: town ? placeOf(town) : null,
        next: !town || closed ? 'browse' : open ? start : 'waitlist',
        areaStatus: open ? area.status : isPlanned ? 'coming_soon' : 'unconfirmed',
        serviceStatus: asked.serviceSlug ? offer : 'not_selected',
        waitlistEnabled: true,
        ...(area ? { areaId: area.id, areaName: area.name } : {}),
      },
    };
  },

  'POST /coverage/services': (call) => {
    const pin = call.read(z.object({ latitude: z.number(), longitude: z.number() }));
    const area = areaAt(call.world.areas, pin);
    return {
      data: {
        areaId: area?.id ?? null,
        closedCategoryIds: categoryIds(call.world, CLOSED_CATEGORIES),
        comingSoonCategoryIds: categoryIds(call.world, COMING_SOON_CATEGORIES),
      },
    };
  },

  'POST /geo/autocomplete': (call) => {
    call.account();
    needRevision(call.headers['x-address-search-revision']);
    const { q } = call.read(z.object({ q: z.string().min(2).max(120), sessionToken: z.uuid() }));
    const found = STREET_SEEDS.filter((street) =>
      matches(q, street.line, street.barangay, street.city, 'Cebu'),
    );
    return {
      data: {
        suggestions: found.slice(0, MOST_SUGGESTIONS).map((street) => ({
          placeId: streetId(street.line),
          mainText: street.line,
          secondaryText: `${street.barangay}, ${street.city}, Cebu`,
        })),
      },
    };
  },

  'POST /geo/place': (call) => {
    call.account();
    needRevision(call.headers['x-address-search-revision']);
    const { placeId } = call.read(z.object({ placeId: z.string(), sessionToken: z.uuid() }));
    const street = STREET_SEEDS.find((item) => streetId(item.line) === placeId);
    if (!street) return { data: { found: false } };
    const { line, barangay, city } = street;
    const address = {
      fullAddress: `${line}, ${barangay}, ${city}, Cebu`,
      barangay,
      city,
      province: 'Cebu',
    };
    return { data: { found: true, addressSource: 'google_places', address } };
  },
};

function nearestTown(world: World, pin: Pin): TownRecord | null {
  const away = ({ centre }: TownRecord) =>
    centre
      ? Math.hypot(centre.latitude - pin.latitude, centre.longitude - pin.longitude)
      : Infinity;
  return [...world.towns].sort((a, b) => away(a) - away(b))[0] ?? null;
}
