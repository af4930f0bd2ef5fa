import { MutationCache, QueryCache, QueryClient } from '@tanstack/react-query';

import { APP_MUTATION_DEFAULTS, APP_QUERY_DEFAULTS } from '@/services/config/query-defaults';
import { reportFault } from '@/services/http/report-fault';

/** The one copy of the service's data that all screens share. */
export const queryClient = new QueryClient({
  queryCache: new QueryCache({ onError: reportFault }),
  mutationCache: new MutationCache({ onError: reportFault }),
  defaultOptions: { queries: APP_QUERY_DEFAULTS, mutations: APP_MUTATION_DEFAULTS },
});
