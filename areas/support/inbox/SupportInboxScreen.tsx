import { useQueryClient } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { StyleSheet, Text } from 'react-native';

import { TicketCard } from '@/areas/support/inbox/TicketCard';
import { hasSupportReplyToRead } from '@/areas/support/support-thread';
import { useKeptRead } from '@/areas/support/useKeptRead';
import { useSupportNews } from '@/areas/support/useSupportNews';
import { Button } from '@/components/Button';
import { EmptyState } from '@/components/EmptyState';
import { MessageSquare, Plus } from '@/components/icons';
import { MorePages } from '@/components/MorePages';
import { ReadList } from '@/components/ReadList';
import { Screen } from '@/components/Screen';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { buildRoute, Routes } from '@/constants/routes';
import { useMinute } from '@/hooks/useNow';
import { usePages } from '@/hooks/usePages';
import { useResponsive } from '@/hooks/useResponsive';
import { useSafeBack } from '@/hooks/useSafeBack';
import { useAuthStore } from '@/services/session/auth.store';
import { useSupportReadThrough } from '@/services/support/support-read.store';
import { supportTicketPagesQuery, supportTicketsHeardOf } from '@/services/support/support.cache';

const FAILURE = 'We could not load your requests.';

/** Everything that the person has asked the support team. */
export default function SupportInboxScreen() {
  const router = useRouter();
  const queryClient = useQueryClient();
  const user = useAuthStore((state) => state.user);
  const readThrough = useSupportReadThrough(user?.id);
  const now = useMinute();
  const { isPhone } = useResponsive();

  const list = usePages(supportTicketPagesQuery(user?.id));
  const { kept, isLoading, isRetrying, readAgain } = useKeptRead(list.read);
  useSupportNews(() => supportTicketsHeardOf(queryClient));

  return (
    <Screen
      backLabel="Go back"
      onBack={useSafeBack(Routes.ROOT)}
      shellIdPrefix="support-inbox"
      title="Support"
    >
      <ReadList
        columns={isPhone ? 1 : 2}
        empty={
          <EmptyState
            appearance="original-blue"
            icon={<MessageSquare color={obColors.inkMuted} size={40} />}
            title="No requests yet"
          />
        }
        failure={{ title: FAILURE, retrySpoken: 'Retry loading support requests' }}
        foot={
          <MorePages
            busyTitle="Loading…"
            failure={FAILURE}
            list={list}
            spoken="Load earlier support requests"
            title="Load earlier requests"
          />
        }
        head={
          <>
            <Button
              appearance="original-blue"
              icon={Plus}
              onPress={() => router.push(Routes.SUPPORT.CHAT)}
              title="Message support"
            />
            <Text accessibilityRole="header" style={styles.caption}>
              Your messages
            </Text>
          </>
        }
        keyOf={({ id }) => id}
        maxWidth={1040}
        name="Support messages"
        read={{
          data: kept,
          isFetching: isLoading || isRetrying,
          isRefetchError: kept !== undefined && list.hasRefreshFailed,
          refetch: readAgain,
        }}
        renderItem={(ticket) => (
          <TicketCard
            hasReplyToRead={hasSupportReplyToRead(ticket, readThrough(ticket.id))}
            now={now}
            onPress={() => router.push(buildRoute(Routes.SUPPORT.THREAD, { id: ticket.id }))}
            role={user?.role}
            ticket={ticket}
          />
        )}
        testID={isPhone ? undefined : 'support-requests-wide'}
      />
    </Screen>
  );
}

const styles = StyleSheet.create({
  caption: { ...obType.tag, color: obColors.inkMuted, marginTop: spacing.xs },
});
