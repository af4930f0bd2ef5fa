import { useRouter } from 'expo-router';
import { View } from 'react-native';

import { RequestRow } from '@/areas/leads/RequestRow';
import { newestFirst, requestCategoryPhoto } from '@/areas/provider-home/dashboard-figures';
import { SectionBody, SectionLine } from '@/areas/provider-home/SectionBody';
import type { ProviderHome } from '@/areas/provider-home/useProviderHome';
import { LinkRow } from '@/components/LinkRow';
import { SectionTitle } from '@/components/SectionTitle';
import { buildRoute, Routes } from '@/constants/routes';
import { useRequestConfig } from '@/hooks/useRequestConfig';
import type { ProviderSelf } from '@/services/provider/provider-self.types';

type NewRequestsProps = { home: ProviderHome; services: ProviderSelf['services'] };

/** The newest requests of customers, and the quotes that wait for an answer. */
export function NewRequests({ home, services }: NewRequestsProps) {
  const router = useRouter();
  const { requestTimeWindows } = useRequestConfig();
  const { inReview, requests, openCount, summary } = home;
  const waiting = summary.quotesWaitingCount;
  const known = typeof openCount === 'number' ? openCount : 0;

  return (
    <View testID={inReview ? 'pending-requests-locked' : undefined}>
      <SectionTitle
        link={
          inReview
            ? undefined
            : {
                label: known ? `See all (${known})` : 'See all',
                spoken: known ? `See all ${known} requests` : 'See all requests',
                onPress: () => router.push(Routes.PROVIDER_TABS.REQUESTS),
              }
        }
        title="New requests"
      />
      {inReview ? (
        <SectionLine>Customer requests unlock once your application is approved.</SectionLine>
      ) : (
        <SectionBody
          empty="No new requests right now."
          items={requests.data && newestFirst(requests.data.requests)}
          noun="requests"
          query={requests}
          renderRow={(request, isLast) => (
            <RequestRow
              key={request.id}
              dashboardPhoto={requestCategoryPhoto(request.categoryId, services)}
              onPress={() => router.push(buildRoute(Routes.PROVIDER.JOB_QUOTE, { id: request.id }))}
              request={request}
              separator={!isLast}
              testID={`dashboard-request-${request.id}`}
              windows={requestTimeWindows}
            />
          )}
        />
      )}
      {waiting > 0 ? (
        <LinkRow
          accessibilityLabel={`Quotes waiting for the customer, ${waiting}`}
          separator={false}
          title="Quotes waiting"
          value={String(waiting)}
          to={Routes.PROVIDER.MY_QUOTES}
        />
      ) : null}
    </View>
  );
}
