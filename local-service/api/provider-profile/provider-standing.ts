import { z } from 'zod';

import { tierProgression } from '../../levels';
import { askForArea, ownArea, withdrawArea } from '../../own-area';
import type { Routes } from '../../routes';
import { selfOf } from './provider-self';

const ChangeBody = z.strictObject({
  areaId: z.string().min(1),
  radiusKm: z.number().int().min(1).max(50),
  latitude: z.number(),
  longitude: z.number(),
  reason: z.string().trim().min(10).max(500),
});

/** The level that a Service Provider has reached, and the area they work in. */
export const providerStandingRoutes: Routes = {
  'GET /providers/me/tier-progression': (call) => ({
    data: tierProgression(call.world, selfOf(call)),
  }),

  'GET /providers/me/service-area': (call) => ({ data: ownArea(call.world, selfOf(call)) }),

  'POST /providers/me/service-area/change': (call) => {
    const provider = selfOf(call);
    askForArea(call.world, provider, call.read(ChangeBody));
    return { status: 201, data: ownArea(call.world, provider).latestChange };
  },

  'POST /providers/me/service-area/change/cancel': (call) => {
    withdrawArea(selfOf(call));
    return { data: null };
  },
};
