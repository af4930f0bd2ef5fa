import { queryOptions } from '@tanstack/react-query';

import { apiClient } from '@/services/http/api-client.service';
import { fieldsOf } from '@/utils/records';

/** The service's switches and limits as it sent them. Each reader checks its own fields. */
export type ClientConfig = Record<string, unknown>;

export const CLIENT_CONFIG_KEY = ['client-config'] as const;

/** One read for all switches of the app. A reader lays its own `select` over it. */
export const clientConfigQuery = queryOptions({
  queryKey: CLIENT_CONFIG_KEY,
  queryFn: async (): Promise<ClientConfig> => {
    const response = await apiClient.get('/api/v1/config');
    return fieldsOf(response.data?.data);
  },
  staleTime: 300000,
});
