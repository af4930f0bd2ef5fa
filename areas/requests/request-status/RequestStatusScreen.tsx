import { useLocalSearchParams, useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { CustomerHeader } from '@/areas/frames/CustomerHeader';
import { REQUESTS_SEE_ALL } from '@/areas/job-state/customer-requests-copy';
import { RequestPage } from '@/areas/requests/request-status/RequestPage';
import { RequestLoading, RequestMessage } from '@/areas/requests/request-status/RequestStates';
import { useRequest, useRequestStatus } from '@/areas/requests/request-status/useRequest';
import { useLostFilesNotice } from '@/areas/requests/useLostFilesNotice';
import { obColors, obSize, phoneGutter } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { useResponsive } from '@/hooks/useResponsive';
import { useSafeBack } from '@/hooks/useSafeBack';
import { isGoneError } from '@/services/http/error-message';
import { firstRouteValue } from '@/utils/route-params';

/** Where a customer follows one job request after sending it. */
export default function RequestStatusScreen() {
  const { bookingId } = useLocalSearchParams();
  const id = firstRouteValue(bookingId);
  if (id) return <SentRequest key={id} bookingId={id} />;
  return (
    <RequestFrame>
      <NoRequest title="Request not found" />
    </RequestFrame>
  );
}

function SentRequest({ bookingId }: { bookingId: string }) {
  const status = useRequestStatus(bookingId);
  const request = useRequest(bookingId, status);
  useLostFilesNotice(bookingId);
  return (
    <RequestFrame testID={request ? 'request-detail-screen' : undefined}>
      {request ? <RequestPage request={request} /> : <NoStatus status={status} />}
    </RequestFrame>
  );
}

function NoStatus({ status }: { status: ReturnType<typeof useRequestStatus> }) {
  if (status.isFetching) {
    return (
      <MessageScroll>
        <RequestLoading />
      </MessageScroll>
    );
  }
  if (isGoneError(status.error)) return <NoRequest title="This request isn't here" />;
  return (
    <MessageScroll>
      <RequestMessage
        action="Try again"
        actionSpoken="Try loading your request again"
        onAction={() => void status.refetch()}
        title="Couldn't load your request"
      />
    </MessageScroll>
  );
}

function NoRequest({ title }: { title: string }) {
  const router = useRouter();
  return (
    <MessageScroll>
      <RequestMessage
        action={REQUESTS_SEE_ALL}
        onAction={() => router.replace(Routes.TABS.BOOKINGS)}
        title={title}
      />
    </MessageScroll>
  );
}

function MessageScroll({ children }: { children: ReactNode }) {
  return <ScrollView contentContainerStyle={styles.message}>{children}</ScrollView>;
}

function RequestFrame({ testID, children }: { testID?: string; children: ReactNode }) {
  const { width } = useResponsive();
  const goBack = useSafeBack(Routes.TABS.BOOKINGS);
  return (
    <View style={styles.screen} testID={testID}>
      <CustomerHeader
        backLabel="Back"
        gutter={phoneGutter(width)}
        idPrefix="request-detail"
        onBack={goBack}
        title="Request"
      />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { backgroundColor: obColors.surface, flex: 1 },
  message: { gap: spacing.base, padding: obSize.gutter },
});
