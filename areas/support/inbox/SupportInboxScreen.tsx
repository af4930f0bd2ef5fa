import { useInfiniteQuery, useQueryClient } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { ActivityIndicator, FlatList, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { TicketCard } from '@/areas/support/inbox/TicketCard';
import { hasSupportReplyToRead } from '@/areas/support/support-thread';
import { useLatestRead } from '@/areas/support/useLatestRead';
import { useSupportNews } from '@/areas/support/useSupportNews';
import { Button } from '@/components/Button';
import { EmptyState } from '@/components/EmptyState';
import { MessageSquare, Plus } from '@/components/icons';
import { RetryLine } from '@/components/RetryLine';
import { ScreenHeader } from '@/components/ScreenHeader';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { buildRoute, Routes } from '@/constants/routes';
import { useMinute } from '@/hooks/useNow';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';
import { useSafeBack } from '@/hooks/useSafeBack';
import { useAuthStore } from '@/services/session/auth.store';
import { useSupportReadThrough } from '@/services/support/support-read.store';
import { supportTicketPagesQuery, supportTicketsChanged } from '@/services/support/support.cache';

const COLUMN_MAX = 1040;

/** Everything that the person has asked the support team. */
export default function SupportInboxScreen() {
  const router = useRouter();
  const queryClient = useQueryClient();
  const user = useAuthStore((state) => state.user);
  const readThrough = useSupportReadThrough(user?.id);
  const now = useMinute();
  const gutter = usePhoneGutter();
  const { bottom } = useSafeAreaInsets();
  const { isPhone } = useResponsive();

  const list = useInfiniteQuery(supportTicketPagesQuery(user?.id));
  const { isFetchNextPageError: hasMoreFailed, isFetchingNextPage, hasNextPage } = list;
  const latest = useLatestRead({ ...list, isError: list.isError && !hasMoreFailed });
  useSupportNews(() => void supportTicketsChanged(queryClient));
  const isShown = !latest.isLoading && !latest.hasFailed;
  const tickets = isShown ? (list.data?.pages.flatMap((page) => page.tickets) ?? []) : [];

  return (
    <View style={styles.screen}>
      <ScreenHeader
        backLabel="Go back"
        onBack={useSafeBack(Routes.ROOT)}
        shellIdPrefix="support-inbox"
        title="Support"
      />
      <FlatList
        key={isPhone ? 'one column' : 'two columns'}
        accessibilityLabel="Support messages"
        columnWrapperStyle={isPhone ? undefined : styles.columns}
        contentContainerStyle={[
          styles.column,
          { paddingBottom: bottom + spacing.lg, paddingHorizontal: gutter },
        ]}
        data={tickets}
        extraData={[now, readThrough]}
        // Somebody's older cases move on to the next page while pages are read: one may stand here twice.
        keyExtractor={({ id }, index) => `${id} ${index}`}
        ListEmptyComponent={
          latest.isLoading ? (
            <ActivityIndicator
              accessibilityLabel="Loading support requests"
              color={obColors.action}
              style={styles.loading}
            />
          ) : latest.hasFailed ? (
            <LoadFailure onRetry={latest.retry} />
          ) : (
            <EmptyState
              appearance="original-blue"
              icon={<MessageSquare color={obColors.inkMuted} size={40} />}
              title="No requests yet"
            />
          )
        }
        ListFooterComponent={
          isShown && hasMoreFailed && !isFetchingNextPage ? (
            <LoadFailure onRetry={() => void list.fetchNextPage()} />
          ) : isShown && hasNextPage ? (
            <Button
              accessibilityLabel="Load earlier support requests"
              appearance="original-blue"
              loading={isFetchingNextPage}
              onPress={() => void list.fetchNextPage()}
              title="Load earlier requests"
              variant="secondary"
            />
          ) : null
        }
        ListHeaderComponent={
          <View style={styles.head}>
            <Button
              appearance="original-blue"
              icon={Plus}
              onPress={() => router.push(Routes.SUPPORT.CHAT)}
              title="Message support"
            />
            <Text accessibilityRole="header" style={styles.caption}>
              Your messages
            </Text>
          </View>
        }
        numColumns={isPhone ? 1 : 2}
        renderItem={({ item }) => (
          <TicketCard
            hasReplyToRead={hasSupportReplyToRead(item, readThrough(item.id))}
            now={now}
            onPress={() => router.push(buildRoute(Routes.SUPPORT.THREAD, { id: item.id }))}
            role={user?.role}
            ticket={item}
          />
        )}
        testID={isPhone ? undefined : 'support-requests-wide'}
      />
    </View>
  );
}

const LoadFailure = ({ onRetry }: { onRetry: () => void }) => (
  <RetryLine
    appearance="original-blue"
    card="pale"
    onRetry={onRetry}
    spoken="Retry loading support requests"
    text="We could not load your requests."
  />
);

const styles = StyleSheet.create({
  screen: { backgroundColor: obColors.surface, flex: 1 },
  column: {
    alignSelf: 'center',
    flexGrow: 1,
    gap: spacing.md,
    maxWidth: COLUMN_MAX,
    paddingTop: spacing.base,
    width: '100%',
  },
  columns: { gap: spacing.md },
  head: { gap: spacing.lg },
  caption: { ...obType.tag, color: obColors.inkMuted },
  loading: { paddingVertical: spacing.xxl },
});
