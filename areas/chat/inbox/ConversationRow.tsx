import { Pressable, StyleSheet, Text, View } from 'react-native';

import { conversationRowLabel, conversationRowWords } from '@/areas/chat/inbox/row-words';
import { Avatar } from '@/components/Avatar';
import { Lock } from '@/components/icons';
import { obColors, obFont, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, colors, layout, spacing } from '@/components/theme/tokens';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import type { ChatRole, InboxItem } from '@/services/chat/chat.types';

const PHOTO_SIZE = 56;

type ConversationRowProps = {
  item: InboxItem;
  viewerRole: ChatRole;
  now: number;
  /** Its conversation stands beside the list. */
  isSelected: boolean;
  onPress: () => void;
};

/** One conversation: with whom, the newest message, and the job that it is about. */
export function ConversationRow({
  item,
  viewerRole,
  now,
  isSelected,
  onPress,
}: ConversationRowProps) {
  const gutter = usePhoneGutter();
  const words = conversationRowWords(item, viewerRole, now);
  const isUnread = words.unread !== '';
  return (
    <Pressable
      accessibilityLabel={conversationRowLabel(item, viewerRole, now)}
      accessibilityRole="button"
      // Browsers know no selected button.
      aria-current={isSelected ? 'true' : undefined}
      aria-selected={isSelected}
      onPress={onPress}
      style={({ pressed }) => [
        styles.row,
        { paddingHorizontal: gutter },
        isSelected && styles.selected,
        pressed && styles.pressed,
      ]}
      testID={`conversation-row-${item.id}`}
    >
      <Avatar
        name={words.person || words.title}
        size={PHOTO_SIZE}
        uri={item.otherParty?.avatarUrl}
      />
      <View style={styles.texts}>
        <View style={[styles.line, styles.firstLine]}>
          <Text
            numberOfLines={1}
            style={[styles.title, isUnread && styles.unreadTitle]}
            testID={`conversation-title-${item.id}`}
          >
            {words.title}
          </Text>
          {words.time ? <Text style={styles.time}>{words.time}</Text> : null}
        </View>
        <View style={styles.line}>
          <Text numberOfLines={1} style={[styles.preview, isUnread && styles.unreadPreview]}>
            {words.preview}
          </Text>
          {words.isReadOnly ? (
            <View style={styles.closed}>
              <Lock color={obColors.inkMuted} size={12} />
              <Text style={styles.time}>Read-only</Text>
            </View>
          ) : null}
          {isUnread ? <View accessibilityLabel={words.unread} style={styles.dot} /> : null}
        </View>
        {words.about ? (
          <Text numberOfLines={1} style={styles.about}>
            {words.about}
          </Text>
        ) : null}
      </View>
      <View
        style={[styles.separator, { left: gutter + PHOTO_SIZE + spacing.md }]}
        testID={`conversation-separator-${item.id}`}
      />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    alignItems: 'center',
    flexDirection: 'row',
    gap: spacing.md,
    minHeight: layout.rowMinHeightWithPhoto + spacing.sm,
    paddingVertical: spacing.sm,
  },
  selected: { backgroundColor: colors.wash },
  pressed: { opacity: 0.6 },
  texts: { flex: 1 },
  line: { alignItems: 'center', columnGap: spacing.sm, flexDirection: 'row' },
  // A long date in large letters stands below the name, rather than in place of it.
  firstLine: { flexWrap: 'wrap' },
  title: { ...obType.body, color: obColors.ink, flexBasis: '44%', flexGrow: 1, flexShrink: 1 },
  unreadTitle: { fontFamily: obFont.bold },
  time: { ...obType.small, color: obColors.inkMuted },
  preview: { ...obType.meta, color: obColors.inkBody, flex: 1 },
  unreadPreview: { ...obType.metaStrong, color: obColors.ink },
  closed: { alignItems: 'center', flexDirection: 'row', gap: spacing.xs },
  dot: { backgroundColor: obColors.action, borderRadius: obRadius.round, height: 10, width: 10 },
  about: { ...obType.small, color: obColors.inkMuted },
  separator: {
    backgroundColor: obColors.line,
    bottom: 0,
    height: borderWidth.hairline,
    position: 'absolute',
    right: 0,
  },
});
