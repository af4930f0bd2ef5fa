import { useQuery } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { StyleSheet, Text } from 'react-native';

import { ClientCard } from '@/areas/provider-tools/clients/ClientCard';
import { EmptyState } from '@/components/EmptyState';
import { Users } from '@/components/icons';
import { ReadList } from '@/components/ReadList';
import { Screen } from '@/components/Screen';
import { obColors, obType } from '@/components/theme/original-blue';
import { buildRoute, Routes } from '@/constants/routes';
import { useResponsive } from '@/hooks/useResponsive';
import { getErrorMessage } from '@/services/http/error-message';
import { clientsQuery } from '@/services/provider/provider-tools.cache';

/** Whom a Service Provider has worked for. */
export function ProviderClientsScreen() {
  const router = useRouter();
  const { isPhone } = useResponsive();
  const clients = useQuery(clientsQuery);
  return (
    <Screen fallback={Routes.PROVIDER_TABS.PROVIDER_PROFILE} title="Clients">
      <ReadList
        columns={isPhone ? 1 : 2}
        empty={
          <EmptyState
            appearance="original-blue"
            description="Customers you finish jobs for show here."
            icon={<Users color={obColors.inkMuted} size={40} />}
            title="No clients yet"
          />
        }
        failure={getErrorMessage(clients.error, 'Could not load your clients.')}
        head={
          clients.data?.length ? (
            <Text style={styles.note}>Repeat clients first. Job value is before commission.</Text>
          ) : null
        }
        keyOf={({ customerId }) => customerId}
        maxWidth={1180}
        name="My clients"
        read={clients}
        renderItem={(client) => (
          <ClientCard
            client={client}
            onOpen={() =>
              router.push(buildRoute(Routes.PROVIDER.CLIENT_DETAIL, { id: client.customerId }))
            }
          />
        )}
      />
    </Screen>
  );
}

const styles = StyleSheet.create({
  note: { ...obType.meta, color: obColors.inkBody },
});
