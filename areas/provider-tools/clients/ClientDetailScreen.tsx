import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams, useRouter } from 'expo-router';
import type { ReactElement } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { recordLine } from '@/areas/provider-tools/clients/client-words';
import { ClientJobRow } from '@/areas/provider-tools/clients/ClientJobRow';
import { ClientNotes } from '@/areas/provider-tools/clients/ClientNotes';
import { ClientReminders } from '@/areas/provider-tools/clients/ClientReminders';
import { SideAndList } from '@/areas/provider-tools/SideAndList';
import { Card } from '@/components/Card';
import { ErrorState } from '@/components/ErrorState';
import { LoadingBlock } from '@/components/LoadingBlock';
import { RetryCard } from '@/components/RetryLine';
import { Screen } from '@/components/Screen';
import { SectionTitle } from '@/components/SectionTitle';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { buildRoute, Routes } from '@/constants/routes';
import { useOnReturn } from '@/hooks/useOnReturn';
import { useResponsive } from '@/hooks/useResponsive';
import { isGoneError } from '@/services/http/error-message';
import { clientQuery } from '@/services/provider/provider-tools.cache';
import type { ClientDetail } from '@/services/provider/provider-tools.types';
import { firstRouteValue } from '@/utils/route-params';

const { CLIENTS, JOB_DETAIL } = Routes.PROVIDER;
const LOAD_FAILED = 'Could not load this client.';

/** What a Service Provider knows of one client: jobs, private notes and reminders. */
export function ClientDetailScreen() {
  const customerId = firstRouteValue(useLocalSearchParams().id);
  const record = useQuery(clientQuery(customerId));
  const isGone = isGoneError(record.error);
  const client = isGone ? undefined : record.data;
  const readAgain = () => void record.refetch();
  // From one of the jobs.
  useOnReturn(readAgain);
  const problem = record.isRefetchError ? (
    <RetryCard isBusy={record.isFetching} onRetry={readAgain} text={LOAD_FAILED} />
  ) : null;
  return (
    <Screen fallback={CLIENTS} title={client?.customerName || 'Client'}>
      {client ? (
        <ClientRecord key={customerId} client={client} customerId={customerId} problem={problem} />
      ) : (
        <NoRecord isGone={isGone} isReading={record.isFetching} onRetry={readAgain} />
      )}
    </Screen>
  );
}

type NoRecordProps = { isReading: boolean; isGone: boolean; onRetry: () => void };

function NoRecord({ isReading, isGone, onRetry }: NoRecordProps) {
  const router = useRouter();
  if (isReading) return <LoadingBlock name="Loading this client" isPage style={styles.loading} />;
  if (isGone)
    return (
      <ErrorState
        actionAccessibilityLabel="Back to Clients"
        actionLabel="Back to Clients"
        appearance="original-blue"
        onRetry={() => router.dismissTo(CLIENTS)}
        title="This client is not in your list"
      />
    );
  return <ErrorState appearance="original-blue" message={LOAD_FAILED} onRetry={onRetry} />;
}

type ClientRecordProps = {
  customerId: string;
  client: ClientDetail;
  /** An older record stays in sight when it can't be read again. */
  problem: ReactElement | null;
};

function ClientRecord({ customerId, client, problem }: ClientRecordProps) {
  const router = useRouter();
  const { isPhone } = useResponsive();
  const bookings = client.bookings ?? [];
  return (
    <SideAndList
      data={bookings}
      empty={<Text style={styles.hint}>No jobs yet.</Text>}
      head={<SectionTitle title="Job history" />}
      keyExtractor={({ id }) => id}
      name="Client record"
      renderItem={({ item }) => (
        <ClientJobRow
          job={item}
          onOpen={() => router.push(buildRoute(JOB_DETAIL, { id: item.id }))}
        />
      )}
      side={
        <View style={styles.cards}>
          {problem}
          <Card appearance="original-blue" style={styles.summary}>
            <Text accessibilityRole="header" style={styles.title}>
              Client record
            </Text>
            <Text style={styles.line}>{recordLine(bookings)}</Text>
            <Text style={styles.hint}>
              Notes and reminders are private to your Service Provider account.
            </Text>
          </Card>
          <ClientNotes customerId={customerId} notes={client.notes ?? []} />
          <ClientReminders customerId={customerId} reminders={client.reminders ?? []} />
        </View>
      }
      testID={isPhone ? undefined : 'client-record-wide'}
    />
  );
}

const styles = StyleSheet.create({
  loading: { paddingVertical: spacing.base },
  cards: { gap: spacing.base },
  summary: { gap: spacing.xs },
  title: { ...obType.title, color: obColors.ink },
  line: { ...obType.body, color: obColors.ink },
  hint: { ...obType.meta, color: obColors.inkBody },
});
