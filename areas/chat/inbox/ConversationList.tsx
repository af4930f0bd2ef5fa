import type { ReactElement } from 'react';
import { ActivityIndicator, FlatList, RefreshControl, StyleSheet } from 'react-native';

import { ConversationRow } from '@/areas/chat/inbox/ConversationRow';
import { EmptyState } from '@/components/EmptyState';
import { ErrorState } from '@/components/ErrorState';
import { MessageSquare } from '@/components/icons';
import { LONG_LIST } from '@/components/long-list';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { useMinute } from '@/hooks/useNow';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import type { ChatRole, InboxItem } from '@/services/chat/chat.types';

type ConversationListProps = {
  items: readonly InboxItem[];
  loading: boolean;
  error: boolean;
  onRetry: () => void;
  onOpen: (item: InboxItem) => void;
  viewerRole: ChatRole;
  refreshing?: boolean;
  /** Lets the list be pulled down. */
  onRefresh?: () => void;
  emptyText?: string;
  emptyActionLabel?: string;
  onEmptyAction?: () => void;
  selectedId?: string | null;
  /** Stands below the last one. */
  foot?: ReactElement;
  /** Somebody comes near the last one. */
  onEnd?: () => void;
};

/** Conversations as rows, in the order in which they are given. */
export function ConversationList({
  items,
  loading,
  error,
  onRetry,
  onOpen,
  viewerRole,
  refreshing = false,
  onRefresh,
  emptyText,
  emptyActionLabel,
  onEmptyAction,
  selectedId = null,
  foot,
  onEnd,
}: ConversationListProps) {
  const now = useMinute();
  const gutter = usePhoneGutter();
  const isEmpty = items.length === 0;
  if (isEmpty && loading) {
    return (
      <ActivityIndicator
        accessibilityLabel="Loading conversations"
        color={obColors.action}
        size="small"
        style={styles.loading}
      />
    );
  }
  if (isEmpty && error) {
    return (
      <ErrorState
        actionAccessibilityLabel="Retry loading messages"
        actionLabel="Retry"
        appearance="original-blue"
        compact
        onRetry={onRetry}
        title="Could not load messages."
      />
    );
  }
  return (
    <FlatList
      {...LONG_LIST}
      contentContainerStyle={styles.page}
      data={items}
      extraData={[now, selectedId]}
      initialNumToRender={10}
      keyExtractor={({ id }) => id}
      ListEmptyComponent={
        <EmptyState
          actionLabel={emptyActionLabel}
          appearance="original-blue"
          description={emptyText}
          icon={<MessageSquare color={obColors.inkMuted} size={40} />}
          onAction={onEmptyAction}
          title="No messages yet"
        />
      }
      ListFooterComponent={isEmpty ? null : foot}
      ListFooterComponentStyle={{ paddingHorizontal: gutter, paddingTop: spacing.md }}
      onEndReached={onEnd}
      onEndReachedThreshold={0.4}
      refreshControl={
        onRefresh && (
          <RefreshControl
            colors={[obColors.action]}
            onRefresh={onRefresh}
            refreshing={refreshing}
          />
        )
      }
      renderItem={({ item }) => (
        <ConversationRow
          isSelected={item.id === selectedId}
          item={item}
          now={now}
          onPress={() => onOpen(item)}
          viewerRole={viewerRole}
        />
      )}
    />
  );
}

const styles = StyleSheet.create({
  loading: { paddingVertical: spacing.xxl },
  page: { flexGrow: 1 },
});
