import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { MessageBubble, type SystemAction } from '@/areas/chat/bubbles/MessageBubble';
import { chatSystemLineText, isSupportMessage } from '@/areas/chat/wording/chat-copy';
import { chatDayLabel, isSameManilaDay } from '@/utils/chat-day';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { useMinute } from '@/hooks/useNow';
import type { ChatMessage, ChatRole, Conversation } from '@/services/chat/chat.types';

/** What all bubbles of a thread have in common. */
export type BubbleContext = {
  conversation: Conversation;
  viewerId: string | null;
  viewerRole: ChatRole;
  accent: string;
  /** The other side, where the service gives no name. */
  title: string;
  maxBubbleWidth?: number;
  onReport: (messageId: string) => void;
  systemLineAction?: (message: ChatMessage) => SystemAction | null;
  onCardAction?: (message: ChatMessage) => void;
};

/** A day's first message has the day above it. */
export const startsDay = (message: ChatMessage, previous: ChatMessage | undefined): boolean =>
  !previous || !isSameManilaDay(previous.createdAt, message.createdAt);

/** The sender's photo stands once, beside the last of the messages that they sent in a row. */
export const endsRun = (message: ChatMessage, next: ChatMessage | undefined): boolean =>
  !next ||
  next.senderId !== message.senderId ||
  next.messageType === 'system' ||
  startsDay(next, message);

type MessageRowProps = {
  message: ChatMessage;
  hasDay: boolean;
  hasSenderPhoto: boolean;
  context: BubbleContext;
};

/** Drawn again only when something of its own has changed: a long thread has thousands. */
export const MessageRow = memo(function MessageRow({
  message,
  hasDay,
  hasSenderPhoto,
  context,
}: MessageRowProps) {
  const { conversation, viewerId, viewerRole, accent, title, maxBubbleWidth } = context;
  const { otherParty } = conversation;
  const isSystem = message.messageType === 'system';
  return (
    <View style={hasSenderPhoto ? styles.lastOfRun : styles.row}>
      {hasDay ? <DayLine message={message} /> : null}
      <MessageBubble
        accent={accent}
        isMine={message.senderId === viewerId}
        maxBubbleWidth={maxBubbleWidth}
        message={message}
        onCardAction={context.onCardAction}
        onReport={isSystem ? undefined : context.onReport}
        sender={{ name: otherParty?.displayName || title, photoUri: otherParty?.avatarUrl }}
        showSenderPhoto={hasSenderPhoto}
        support={isSupportMessage(message, conversation)}
        systemAction={isSystem ? context.systemLineAction?.(message) : undefined}
        systemText={
          isSystem
            ? chatSystemLineText(message, { id: viewerId, role: viewerRole, otherParty })
            : undefined
        }
      />
    </View>
  );
});

function DayLine({ message: { id, createdAt } }: { message: ChatMessage }) {
  return (
    <Text accessibilityRole="header" style={styles.day} testID={`chat-day-${id}`}>
      {chatDayLabel(createdAt, useMinute())}
    </Text>
  );
}

const styles = StyleSheet.create({
  row: { paddingBottom: spacing.xs },
  lastOfRun: { paddingBottom: spacing.md },
  day: {
    ...obType.small,
    color: obColors.inkMuted,
    paddingVertical: spacing.sm,
    textAlign: 'center',
  },
});
