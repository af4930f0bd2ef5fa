import { onlineManager, QueryClient } from '@tanstack/react-query';

import { APP_MUTATION_DEFAULTS, APP_QUERY_DEFAULTS } from '@/services/config/query-defaults';

// Reads are always tried: a call that fails says so at once, one that waits for a network says nothing.
onlineManager.setEventListener(() => undefined);

/** The one copy of the service's data that all screens share. */
export const queryClient = new QueryClient({
  defaultOptions: { queries: APP_QUERY_DEFAULTS, mutations: APP_MUTATION_DEFAULTS },
});
