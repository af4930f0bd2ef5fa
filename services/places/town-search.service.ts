/** The search for a town by its name or by an address in it. Open to visitors, so it never carries a session. */
import { z } from 'zod';

import { apiClient } from '@/services/http/api-client.service';

const providerSchema = z.object({
  /** Who finds the towns: the service itself, or the company that it passes the words on to. */
  provider: z.enum(['directory', 'google', 'openstreetmap', 'maptiler']),
});

const name = z.string().min(1).max(150);
/** Read strictly: part of an answer may lack the very town that was looked for. */
const townsSchema = z.object({
  towns: z
    .array(z.object({ id: z.guid(), name, province: name }))
    .max(12)
    .default([]),
});

export type TownSearchProvider = z.infer<typeof providerSchema>['provider'];
export type FoundTown = z.infer<typeof townsSchema>['towns'][number];

export async function getTownSearchProvider(): Promise<TownSearchProvider> {
  const response = await apiClient.get('/api/v1/localities/address-provider', {
    auth: 'anonymous',
  });
  return providerSchema.parse(response.data?.data).provider;
}

export async function searchTowns(q: string, provider: TownSearchProvider): Promise<FoundTown[]> {
  const response = await apiClient.post(
    '/api/v1/localities/address-search',
    { q, provider },
    { auth: 'anonymous' },
  );
  return townsSchema.parse(response.data?.data).towns;
}
