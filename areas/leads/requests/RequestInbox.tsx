import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';

import { DispatchFairnessCard } from '@/areas/leads/DispatchFairnessCard';
import { hasReadinessNotice, RequestReadinessNotice } from '@/areas/leads/RequestReadinessNotice';
import { AlertsOffRow } from '@/areas/leads/requests/AlertsOffRow';
import { openRequestsLine } from '@/areas/leads/requests/request-card-words';
import { RequestCard } from '@/areas/leads/requests/RequestCard';
import { useLeads } from '@/areas/leads/requests/useLeads';
import {
  refreshProviderRequestSummary,
  useProviderRequestSummary,
} from '@/areas/leads/useProviderRequestSummary';
import { EmptyState } from '@/components/EmptyState';
import { Inbox } from '@/components/icons';
import { ReadList } from '@/components/ReadList';
import { obColors, obType } from '@/components/theme/original-blue';
import { layout } from '@/components/theme/tokens';
import { buildRoute, Routes } from '@/constants/routes';
import { useMinute } from '@/hooks/useNow';
import { useRequestConfig } from '@/hooks/useRequestConfig';
import { useResponsive } from '@/hooks/useResponsive';
import { useSocketEvent } from '@/hooks/useSocketEvent';
import { getErrorMessage } from '@/services/http/error-message';
import {
  leadsHeardOf,
  leadsQuery,
  myProfileQuery,
  requestClosed,
} from '@/services/provider/provider-work.cache';
import { REALTIME_EVENTS } from '@/services/realtime/realtime-events';
import { fieldsOf, isFilled } from '@/utils/records';

/** The open requests that the service offers this Service Provider. */
export function RequestInbox({ header }: { header?: ReactNode }) {
  const router = useRouter();
  const queryClient = useQueryClient();
  const list = useLeads(leadsQuery);
  const { summary } = useProviderRequestSummary();
  const readiness = useQuery(myProfileQuery).data?.requestReadiness ?? undefined;
  const { requestTimeWindows } = useRequestConfig();
  const { isPhone } = useResponsive();
  const now = useMinute();

  useSocketEvent(REALTIME_EVENTS.NEW_JOB_REQUEST, () => leadsHeardOf(queryClient));
  useSocketEvent(REALTIME_EVENTS.JOB_REQUEST_CLOSED, (payload) => {
    const { bookingId } = fieldsOf(payload);
    if (isFilled(bookingId)) requestClosed(queryClient, bookingId);
  });

  const refetch = () => {
    refreshProviderRequestSummary(queryClient);
    return list.read.refetch();
  };

  return (
    <ReadList
      columns={isPhone ? 1 : 2}
      empty={
        hasReadinessNotice(readiness) ? (
          <RequestReadinessNotice readiness={readiness} />
        ) : (
          <EmptyState
            actionLabel="My services"
            appearance="original-blue"
            icon={<Inbox color={obColors.inkMuted} size={40} />}
            onAction={() => router.push(Routes.PROVIDER.SERVICES)}
            title="No requests right now"
          />
        )
      }
      failure={getErrorMessage(list.read.error, 'Could not load requests.')}
      head={
        <>
          {header}
          {summary.isAvailable ? null : <AlertsOffRow />}
          <DispatchFairnessCard
            compact
            fairness={summary.dispatchFairness}
            readiness={readiness}
            testID="inbox-dispatch-fairness"
          />
          {list.total > 0 ? (
            <Text style={styles.count}>{openRequestsLine(list.total, summary.unseenCount)}</Text>
          ) : null}
        </>
      }
      keyOf={({ id }) => id}
      maxWidth={layout.listMaxWidth}
      name="Job requests"
      // A page that failed is tried again without a word.
      onEnd={list.readMore}
      read={{ ...list.read, refetch }}
      renderItem={(request) => (
        <RequestCard
          now={now}
          onPress={() => router.push(buildRoute(Routes.PROVIDER.JOB_QUOTE, { id: request.id }))}
          request={request}
          windows={requestTimeWindows}
        />
      )}
    />
  );
}

const styles = StyleSheet.create({
  count: { ...obType.metaStrong, color: obColors.inkBody },
});
