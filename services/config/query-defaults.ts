import { retryUnlessGone } from '@/services/http/error-message';
import { MINUTE_MS } from '@/utils/manila-clock';

/** For every read of the app's query cache. */
export const APP_QUERY_DEFAULTS = {
  staleTime: 5 * MINUTE_MS,
  gcTime: 30 * MINUTE_MS,
  retry: retryUnlessGone,
  refetchOnWindowFocus: false,
  // Always tried: some phones report no network where there is one, and a read that waits for it says nothing.
  networkMode: 'always',
  // Back on the network, what is on the screen is read again as far as it is old or has failed.
  refetchOnReconnect: true,
} as const;

/**
 * For every change. One that is made offline fails at once; kept back, it would go out by itself minutes later, when
 * nobody expects it any more. What was written for one that failed is found again for as long as reads are kept.
 */
export const APP_MUTATION_DEFAULTS = {
  networkMode: 'always',
  gcTime: APP_QUERY_DEFAULTS.gcTime,
} as const;

/**
 * Laid over a read whose answer opened the form on the screen. Back on the network it is asked again only where it has
 * failed: another check would take the form away from whoever is typing.
 */
export const FORM_CHECK_OPTIONS = {
  refetchOnReconnect: ({ state }: { state: { status: string } }) => state.status === 'error',
};

/** Laid over the defaults by reads of the catalogue, which may have changed while the app was away. */
export const CATALOG_QUERY_OPTIONS = {
  staleTime: 5 * MINUTE_MS,
  refetchOnWindowFocus: true,
};

/** For searches of the catalogue. */
export const CATALOG_SEARCH_QUERY_OPTIONS = { staleTime: MINUTE_MS / 2 };
