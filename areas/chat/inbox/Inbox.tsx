import { type ReactNode, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { ConversationList } from '@/areas/chat/inbox/ConversationList';
import { useChatInbox } from '@/areas/chat/useChatInbox';
import { SupportInboxRow } from '@/areas/support/SupportInboxRow';
import { MessageSquare } from '@/components/icons';
import { MorePages } from '@/components/MorePages';
import { NamedBox } from '@/components/NamedBox';
import { RetryLine } from '@/components/RetryLine';
import { obColors, obType } from '@/components/theme/original-blue';
import { borderWidth, layout, spacing } from '@/components/theme/tokens';
import { useOneAtATime } from '@/hooks/useOneAtATime';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import type { ChatRole, InboxItem } from '@/services/chat/chat.types';

const LIST_MAX = 960;

type InboxProps = {
  viewerRole: ChatRole;
  /** There is room for a conversation beside the list. */
  isWide: boolean;
  /** For a narrow window. */
  openChat: (item: InboxItem) => void;
  /** For a wide one. */
  renderChat: (item: InboxItem) => ReactNode;
  /** What to do while nobody has written. */
  empty: { text: string; action: string; onAction: () => void };
  testIDs: { split: string; list: string; thread: string };
};

/** Everybody that one writes with on one side, and in a wide window the chosen conversation beside them. */
export function Inbox({ viewerRole, isWide, openChat, renderChat, empty, testIDs }: InboxProps) {
  const inbox = useChatInbox(viewerRole);
  const [chosenId, setChosenId] = useState<string | null>(null);
  const { items } = inbox;
  const isSplit = isWide && items.length > 0;
  const chosen = isSplit ? items.find(({ id }) => id === chosenId) : undefined;

  return (
    <View
      style={isSplit ? styles.split : styles.filling}
      testID={isSplit ? testIDs.split : undefined}
    >
      <View style={isSplit ? styles.listPane : styles.column} testID={testIDs.list}>
        <SupportInboxRow />
        {items.length > 0 && inbox.isError ? <RefreshNotice refetch={inbox.refetch} /> : null}
        <ConversationList
          emptyActionLabel={empty.action}
          emptyText={empty.text}
          error={inbox.isError}
          foot={
            <MorePages
              busyTitle="Loading…"
              failure="Could not load more messages."
              list={inbox}
              title="Load more"
            />
          }
          items={items}
          loading={inbox.isLoading}
          onEmptyAction={empty.onAction}
          onEnd={inbox.readOn}
          onOpen={isSplit ? ({ id }) => setChosenId(id) : openChat}
          onRefresh={inbox.refetch}
          onRetry={inbox.refetch}
          refreshing={inbox.isRefetching}
          selectedId={chosen?.id}
          viewerRole={viewerRole}
        />
      </View>
      {isSplit ? (
        <NamedBox
          accessibilityLabel="Open conversation"
          style={styles.filling}
          testID={testIDs.thread}
        >
          {chosen ? (
            <View key={chosen.id} style={styles.filling}>
              {renderChat(chosen)}
            </View>
          ) : (
            <NothingChosen />
          )}
        </NamedBox>
      ) : null}
    </View>
  );
}

/** The conversations that were read earlier stay below it. */
function RefreshNotice({ refetch }: { refetch: () => Promise<void> }) {
  const { isBusy, run } = useOneAtATime();
  return (
    <View style={{ paddingHorizontal: usePhoneGutter() }}>
      <RetryLine
        busyText="Updating messages…"
        isBusy={isBusy}
        label="Retry"
        onRetry={() => void run(refetch)}
        spoken="Retry loading messages"
        text="Could not refresh messages."
        way="link"
      />
    </View>
  );
}

const NothingChosen = () => (
  <View style={styles.nothing}>
    <MessageSquare color={obColors.inkMuted} size={40} />
    <Text style={styles.nothingWords}>Choose a chat</Text>
  </View>
);

const styles = StyleSheet.create({
  filling: { flex: 1 },
  split: { flex: 1, flexDirection: 'row' },
  column: { alignSelf: 'center', flex: 1, maxWidth: LIST_MAX, width: '100%' },
  listPane: {
    borderRightColor: obColors.line,
    borderRightWidth: borderWidth.hairline,
    width: layout.inboxPaneWidth,
  },
  nothing: { alignItems: 'center', flex: 1, gap: spacing.md, justifyContent: 'center' },
  nothingWords: { ...obType.body, color: obColors.inkBody },
});
