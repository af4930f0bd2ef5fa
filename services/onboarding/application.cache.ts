/** What the screens of an application read, from the invitation to the decision. */
import { queryOptions, type QueryClient } from '@tanstack/react-query';

import { getAccountRequirements } from '@/services/account/account-requirements.service';
import { getApplicationDraft } from '@/services/onboarding/application-draft.service';
import { menuApplicationQuery } from '@/services/onboarding/provider-joining.cache';
import {
  getApplicationOptions,
  getApplicationStatus,
  getProviderJoinFacts,
  openProviderInvite,
} from '@/services/onboarding/provider-joining.service';
import {
  getApplicationAreaServices,
  getProviderApplicationAreas,
} from '@/services/places/service-areas.service';
import { MINUTE_MS } from '@/utils/manila-clock';

/** Read anew whenever a screen shows it: what was true at the last visit decides nothing any more. */
const EACH_VISIT = { staleTime: 0, gcTime: 0 };

/** The application that the person has sent. `generation` is the application session's: each starts from nothing. */
export const applicationStatusQuery = (userId: string | undefined, generation: number) =>
  queryOptions({
    queryKey: ['providerOnboardingStatus', userId, generation],
    queryFn: async ({ client }) => {
      const application = await getApplicationStatus();
      // The menus would go on offering what has been sent, or awaiting what is decided.
      client.setQueryData(menuApplicationQuery(userId).queryKey, application);
      return application;
    },
    ...EACH_VISIT,
    retry: false,
  });

/** Whether somebody has begun an application, or waits for what becomes of it. */
export const unfinishedApplicationQuery = (userId: string | undefined) =>
  queryOptions({
    queryKey: ['provider-application-unfinished', userId],
    queryFn: async () => {
      const application = await getApplicationStatus();
      if (application) return application.status === 'pending';
      return (await getApplicationDraft(userId ?? '')) !== null;
    },
    ...EACH_VISIT,
  });

export const applicationOptionsQuery = queryOptions({
  queryKey: ['provider-application-options'],
  queryFn: getApplicationOptions,
  staleTime: 0,
});

/** Details that the account must have before its owner can apply. */
export const applyDetailsQuery = (userId: string | undefined) =>
  queryOptions({
    queryKey: ['provider-application-details', userId],
    queryFn: () => getAccountRequirements('apply'),
    ...EACH_VISIT,
  });

export const applyDetailsGiven = (queryClient: QueryClient, userId: string | undefined) =>
  queryClient.setQueryData(applyDetailsQuery(userId).queryKey, []);

export const joinFactsQuery = queryOptions({
  queryKey: ['provider-join-facts'],
  queryFn: getProviderJoinFacts,
});

export const inviteQuery = (token: string) =>
  queryOptions({
    queryKey: ['provider-invite', token],
    queryFn: () => openProviderInvite(token),
    ...EACH_VISIT,
  });

/** The markets that an applicant can choose from. */
export const marketsQuery = queryOptions({
  queryKey: ['provider-application-areas'],
  queryFn: getProviderApplicationAreas,
});

/** How the services that an applicant offers stand in a market. */
export const marketServicesQuery = (marketId: string | null, categoryIds: readonly string[]) =>
  queryOptions({
    queryKey: ['provider-application-area-services', marketId, categoryIds.join(',')],
    queryFn: () => getApplicationAreaServices(marketId ?? '', categoryIds),
    enabled: marketId !== null && categoryIds.length > 0,
    staleTime: MINUTE_MS,
    // While a service is taken off the list, the others stay on the screen.
    placeholderData: (earlier, query) => (query?.queryKey[1] === marketId ? earlier : undefined),
  });
