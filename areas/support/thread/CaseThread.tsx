import { useEffect, useEffectEvent } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';

import { SupportCaseRating } from '@/areas/support/rating/SupportCaseRating';
import { isSupportSender, supportMessageTime } from '@/areas/support/support-thread';
import { CaseBubble, spokenInCase } from '@/areas/support/thread/CaseBubble';
import { CaseOpening } from '@/areas/support/thread/CaseOpening';
import { CloseChat } from '@/areas/support/thread/CloseChat';
import { RelatedRecords } from '@/areas/support/thread/RelatedRecords';
import { ReplyBar } from '@/areas/support/thread/ReplyBar';
import { messageSpeaker, threadItems, type ThreadItem } from '@/areas/support/thread/thread-items';
import { canCloseChat, useCloseChat } from '@/areas/support/thread/useCloseChat';
import { useReply } from '@/areas/support/thread/useReply';
import { LONG_LIST } from '@/components/long-list';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { useKeyboardShown } from '@/hooks/useKeyboardShown';
import { useNewestInView } from '@/hooks/useNewestInView';
import { useMinute } from '@/hooks/useNow';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';
import { useSpokenArrivals } from '@/hooks/useSpokenArrivals';
import { useAuthStore } from '@/services/session/auth.store';
import type { SupportTicket } from '@/services/support/support-ticket.types';

const THREAD_MAX = 900;

const keyOf = ({ system, entry }: ThreadItem) => `${system ? 'line' : 'message'} ${entry.id}`;

function arrivalWords({ system, entry }: ThreadItem, now: number): string | null {
  if (system) return entry.message;
  if (!isSupportSender(entry.sender_role)) return null;
  const time = supportMessageTime(entry.created_at, now);
  return spokenInCase({ speaker: messageSpeaker(entry), time, text: entry.message });
}

type CaseThreadProps = {
  ticket: SupportTicket;
  /** When the case was last read. */
  readAt: number;
};

export function CaseThread({ ticket, readAt }: CaseThreadProps) {
  const user = useAuthStore((state) => state.user);
  const reply = useReply({ ticket, readAt, user });
  const closing = useCloseChat(ticket.id);
  const now = useMinute();
  const gutter = usePhoneGutter();
  const { isPhone } = useResponsive();
  const items = threadItems(ticket);

  useSpokenArrivals({ items, keyOf, wordsOf: (item) => arrivalWords(item, now) });

  const view = useNewestInView<ThreadItem>();
  const showNewest = useEffectEvent(view.follow);
  const newest = items.at(-1)?.entry.id;
  const isKeyboardShown = useKeyboardShown();
  // Readings that bring nothing new leave the list where it is.
  useEffect(() => showNewest(), [newest]);
  useEffect(() => {
    if (isKeyboardShown) showNewest();
  }, [isKeyboardShown]);

  return (
    <View
      style={[styles.thread, !isPhone && styles.wide]}
      testID={isPhone ? undefined : 'support-conversation-wide'}
    >
      <FlatList
        {...LONG_LIST}
        {...view.listProps}
        accessibilityLabel="Support conversation"
        contentContainerStyle={[styles.content, { paddingHorizontal: gutter }]}
        data={items}
        extraData={now}
        keyExtractor={keyOf}
        keyboardShouldPersistTaps="handled"
        ListFooterComponent={
          <View style={styles.block}>
            {canCloseChat(ticket) ? (
              <CloseChat closing={closing} isSending={reply.isSending} />
            ) : null}
            <SupportCaseRating canRate={ticket.can_rate === true} ticketId={ticket.id} />
          </View>
        }
        ListHeaderComponent={
          <View style={styles.block}>
            <RelatedRecords ticket={ticket} />
            <CaseOpening now={now} ticket={ticket} />
          </View>
        }
        renderItem={({ item }) => <CaseItem item={item} now={now} />}
        style={!view.isPlaced && styles.unseen}
      />
      <ReplyBar isClosing={closing.isClosing} reply={reply} role={user?.role} ticket={ticket} />
    </View>
  );
}

function CaseItem({ item, now }: { item: ThreadItem; now: number }) {
  if (item.system) {
    return (
      <Text style={styles.systemLine} testID="support-system-line">
        {item.entry.message}
      </Text>
    );
  }
  const { id, message, created_at, sender_role } = item.entry;
  return (
    <CaseBubble
      isMine={!isSupportSender(sender_role)}
      speaker={messageSpeaker(item.entry)}
      testID={`support-message-${id}`}
      text={message}
      time={supportMessageTime(created_at, now)}
    />
  );
}

const styles = StyleSheet.create({
  thread: { flex: 1 },
  wide: { alignSelf: 'center', maxWidth: THREAD_MAX, width: '100%' },
  content: { flexGrow: 1, gap: spacing.md, paddingVertical: spacing.base },
  unseen: { opacity: 0 },
  block: { gap: spacing.md },
  systemLine: {
    ...obType.small,
    alignSelf: 'center',
    color: obColors.inkMuted,
    maxWidth: '86%',
    textAlign: 'center',
  },
});
