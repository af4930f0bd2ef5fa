import { queryOptions } from '@tanstack/react-query';

import { getBootClientConfigSnapshot } from '@/services/config/platform-config.service';
import { apiClient } from '@/services/http/api-client.service';
import { MINUTE_MS } from '@/utils/manila-clock';
import { fieldsOf } from '@/utils/records';

/** The service's switches and limits as it sent them. Each reader checks its own fields. */
export type ClientConfig = Record<string, unknown>;

export const CLIENT_CONFIG_KEY = ['client-config'] as const;

const FRESH_MS = 5 * MINUTE_MS;

/** What the app started with saves a read while it is as fresh as one. */
function bootAnswer() {
  const snapshot = getBootClientConfigSnapshot();
  return snapshot && Date.now() - snapshot.updatedAt < FRESH_MS ? snapshot : undefined;
}

/** One read for all switches of the app. A reader lays its own `select` over it. */
export const clientConfigQuery = queryOptions({
  queryKey: CLIENT_CONFIG_KEY,
  queryFn: async (): Promise<ClientConfig> => {
    const response = await apiClient.get('/api/v1/config');
    return fieldsOf(response.data?.data);
  },
  staleTime: FRESH_MS,
  initialData: () => bootAnswer()?.data,
  initialDataUpdatedAt: () => bootAnswer()?.updatedAt,
});
