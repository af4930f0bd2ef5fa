import { useQuery, useQueryClient, type QueryClient } from '@tanstack/react-query';
import { useLayoutEffect, useMemo, useRef, useState } from 'react';

import { CLIENT_CONFIG_KEY, clientConfigQuery } from '@/hooks/useClientConfig';
import { useScreenFocused } from '@/hooks/useScreenFocused';
import { customerInUse, useCustomerInUse } from '@/services/account/profile-switch.store';
import { ApiError } from '@/services/http/api-client.service';
import {
  getSuggestedAddress,
  suggestAddresses,
  suggestionRevision,
  type AddressSuggestion,
  type SuggestedAddress,
} from '@/services/places/address-suggestions.service';
import { uuidV4 } from '@/utils/uuid-v4';

/** The permission to call. What began under one is never shown under the next, even if both say the same. */
interface AddressSearchScope {
  customerId: string;
  revision: string;
}

type AddressPreviewStatus = 'searching' | 'choosing' | 'empty' | 'failed' | 'changed';

type AddressPreviewView = { scope: AddressSearchScope } & (
  | { status: AddressPreviewStatus }
  | { status: 'ready'; sessionToken: string; suggestions: AddressSuggestion[] }
);

/** Asked at the very moment: a store can be ahead of the screen that shows it. */
function mayCall({ customerId, revision }: AddressSearchScope, queries: QueryClient): boolean {
  const config = queries.getQueryState(CLIENT_CONFIG_KEY);
  return (
    customerInUse() === customerId &&
    config?.status === 'success' &&
    suggestionRevision(config.data) === revision
  );
}

const isProfileChange = (error: unknown) =>
  error instanceof ApiError &&
  error.status === 409 &&
  error.body?.error?.code === 'address_search_profile_changed';

/** Address suggestions for what a signed-in customer typed. One call at a time; a newer wish is not queued. */
export function useGoogleAddressPreview() {
  const queries = useQueryClient();
  const isFocused = useScreenFocused();
  const customerId = useCustomerInUse();
  const config = useQuery({
    ...clientConfigQuery,
    enabled: isFocused && customerId !== null,
  });
  const revision = config.isError ? null : suggestionRevision(config.data);

  const scope = useMemo<AddressSearchScope | null>(
    () => (isFocused && customerId && revision ? { customerId, revision } : null),
    [isFocused, customerId, revision],
  );
  const [view, setView] = useState<AddressPreviewView | null>(null);
  const current = useRef<AddressSearchScope | null>(null);
  const running = useRef<AbortController | null>(null);

  const stop = () => {
    running.current?.abort();
    running.current = null;
  };

  useLayoutEffect(() => {
    current.current = scope;
    return () => {
      current.current = null;
      running.current?.abort();
      running.current = null;
    };
  }, [scope]);

  const run = async (
    status: 'searching' | 'choosing',
    work: (
      scope: AddressSearchScope,
      call: { revision: string; signal: AbortSignal },
      isWanted: () => boolean,
    ) => Promise<void>,
  ): Promise<void> => {
    const isCurrent = () => scope !== null && current.current === scope && mayCall(scope, queries);
    if (!scope || running.current || !isCurrent()) return;
    const call = new AbortController();
    const isWanted = () => running.current === call && isCurrent();
    running.current = call;
    setView({ scope, status });
    try {
      await work(scope, { revision: scope.revision, signal: call.signal }, isWanted);
    } catch (error) {
      if (!isWanted()) return;
      const isChanged = isProfileChange(error);
      setView({ scope, status: isChanged ? 'changed' : 'failed' });
      if (isChanged) void queries.invalidateQueries({ queryKey: CLIENT_CONFIG_KEY, exact: true });
    } finally {
      if (running.current === call) running.current = null;
    }
  };

  const shown = view && view.scope === scope ? view : null;

  return {
    ready: scope !== null,
    view: shown,

    clear: () => {
      stop();
      setView(null);
    },

    search: async (text: string): Promise<void> => {
      const q = text.replace(/\s+/g, ' ').trim();
      if (q.length < 2 || q.length > 120) return;
      await run('searching', async (of, call, isWanted) => {
        const sessionToken = uuidV4();
        const suggestions = await suggestAddresses(q, { ...call, sessionToken });
        if (!isWanted()) return;
        setView(
          suggestions.length > 0
            ? { scope: of, status: 'ready', sessionToken, suggestions }
            : { scope: of, status: 'empty' },
        );
      });
    },

    choose: async (
      placeId: string,
      onAddress: (address: SuggestedAddress) => void,
    ): Promise<void> => {
      if (shown?.status !== 'ready') return;
      const { sessionToken, suggestions } = shown;
      if (!suggestions.some((suggestion) => suggestion.placeId === placeId)) return;
      await run('choosing', async (_of, call, isWanted) => {
        const address = await getSuggestedAddress(placeId, { ...call, sessionToken });
        if (!isWanted()) return;
        setView(null);
        onAddress(address);
      });
    },
  };
}
