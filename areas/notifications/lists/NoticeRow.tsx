import { createElement } from 'react';
import { Pressable, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { type ListSide, pageOf, showsWholeBody } from '@/areas/notifications/lists/list-sides';
import type { NoticeList } from '@/areas/notifications/lists/useNoticeList';
import { useReadNotice } from '@/areas/notifications/lists/useReadNotice';
import { notificationIcon, notificationRowLabel } from '@/areas/notifications/notification-list';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import type { Notification } from '@/services/notifications/notifications.service';

const ICON_SIZE = 24;
const ICON_GAP = spacing.md;
const LARGEST_TEXT = 1.6;
/** Where a title has less than this beside its time, as large letters do, the time stands below it. */
const TITLE_ROOM = 130;

type NoticeRowProps = {
  notice: Notification;
  side: ListSide;
  time: string;
  isLast: boolean;
  list: Pick<NoticeList, 'choose' | 'open'>;
};

/** An unread notice opens once it is marked. */
export function NoticeRow({ notice, side, time, isLast, list }: NoticeRowProps) {
  const { id, type, title, body, isRead } = notice;
  const { isBusy: isOpening, press } = useReadNotice(id, () => list.open(notice));
  const choose = () => {
    list.choose(notice);
    if (isRead) list.open(notice);
    else press();
  };
  const { fontScale } = useWindowDimensions();
  const titleRoom = { flexBasis: TITLE_ROOM * Math.min(fontScale, LARGEST_TEXT) };
  // Large letters need more lines: "Your payout account was…" tells nobody anything.
  const titleLines = fontScale > 1 ? undefined : 2;
  const opensPage = pageOf(notice, side) !== null;
  // One that was read and leads nowhere has nothing to answer.
  const isButton = opensPage || !isRead;
  return (
    <Pressable
      accessibilityHint={
        opensPage && side.role === 'customer' ? 'Opens the related page' : undefined
      }
      accessibilityLabel={notificationRowLabel(title, body, !isRead)}
      accessibilityRole={isButton ? 'button' : 'text'}
      aria-busy={isOpening}
      onPress={isButton ? choose : undefined}
      style={({ pressed }) => [styles.row, ((pressed && isButton) || isOpening) && styles.pressed]}
      testID={`notification-${id}`}
    >
      <View aria-hidden>
        {createElement(notificationIcon(type), { color: obColors.inkBody, size: ICON_SIZE })}
      </View>
      <View style={styles.words}>
        <View style={styles.firstLine}>
          <Text
            maxFontSizeMultiplier={LARGEST_TEXT}
            numberOfLines={titleLines}
            style={[styles.title, titleRoom, !isRead && side.unreadTitle]}
            testID={`notification-${id}-title`}
          >
            {title}
          </Text>
          <Text maxFontSizeMultiplier={LARGEST_TEXT} numberOfLines={1} style={styles.time}>
            {time}
          </Text>
        </View>
        {body ? (
          <Text
            maxFontSizeMultiplier={LARGEST_TEXT}
            numberOfLines={showsWholeBody(notice, side) ? undefined : 2}
            style={styles.body}
          >
            {body}
          </Text>
        ) : null}
      </View>
      {isRead ? null : <View style={styles.dot} testID={`notification-${id}-unread`} />}
      {isLast ? null : <View style={styles.separator} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: ICON_GAP, paddingVertical: spacing.md },
  pressed: { opacity: 0.6 },
  words: { flex: 1, gap: 2 },
  firstLine: {
    alignItems: 'flex-start',
    columnGap: spacing.sm,
    flexDirection: 'row',
    flexWrap: 'wrap',
  },
  title: { ...obType.body, color: obColors.ink, flexGrow: 1, flexShrink: 1 },
  time: { ...obType.small, color: obColors.inkMuted, lineHeight: obType.body.lineHeight },
  body: { ...obType.meta, color: obColors.inkBody },
  dot: {
    alignSelf: 'center',
    backgroundColor: obColors.action,
    borderRadius: obRadius.round,
    height: 10,
    width: 10,
  },
  separator: {
    backgroundColor: obColors.line,
    bottom: 0,
    height: borderWidth.hairline,
    left: ICON_SIZE + ICON_GAP,
    position: 'absolute',
    right: 0,
  },
});
