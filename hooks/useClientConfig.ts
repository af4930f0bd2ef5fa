import { queryOptions, useQuery } from '@tanstack/react-query';

import { apiClient } from '@/services/api-client.service';

/** The service's switches and limits as it sent them. Each reader checks its own fields. */
export type ClientConfig = Record<string, unknown>;

export const CLIENT_CONFIG_KEY = ['client-config'] as const;

/** One read for all switches of the app. A reader lays its own `select` over it. */
export const clientConfigQuery = queryOptions({
  queryKey: CLIENT_CONFIG_KEY,
  queryFn: async (): Promise<ClientConfig> => {
    const response = await apiClient.get('/api/v1/config');
    return asRecord(response.data?.data);
  },
  staleTime: 300000,
});

export function useClientConfig() {
  return useQuery(clientConfigQuery);
}

/** What a reader looks into: a record, and an empty one in place of anything else. */
export function asRecord(value: unknown): Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
    ? (value as Record<string, unknown>)
    : {};
}
