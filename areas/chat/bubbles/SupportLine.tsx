import { StyleSheet, Text, View } from 'react-native';

import { bubbleStyles, SENDER_PHOTO_SIZE } from '@/components/theme/bubbles';
import { spokenBubble } from '@/areas/chat/bubbles/message-words';
import { SUPPORT_NAME } from '@/areas/support/support-name';
import { Headphones } from '@/components/icons';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { ChatMessage } from '@/services/chat/chat.types';
import { formatTime } from '@/utils/manila-date';

/** What the support team wrote into the conversation. */
export function SupportLine({ message, maxWidth }: { message: ChatMessage; maxWidth?: number }) {
  const { id, content, createdAt } = message;
  return (
    <View testID={`support-row-${id}`}>
      <Text aria-hidden style={styles.name}>
        {SUPPORT_NAME}
      </Text>
      <View style={bubbleStyles.row}>
        <View
          accessibilityLabel={SUPPORT_NAME}
          accessible
          style={[bubbleStyles.photoSlot, styles.badge]}
        >
          <Headphones color={obColors.sageInk} size={16} />
        </View>
        <View style={bubbleStyles.share}>
          <View
            style={[bubbleStyles.bubble, bubbleStyles.framed, { maxWidth }]}
            testID={`support-message-${id}`}
          >
            <Text
              accessibilityLabel={spokenBubble(message, SUPPORT_NAME)}
              style={bubbleStyles.words}
            >
              {content}
            </Text>
            <Text aria-hidden style={[bubbleStyles.time, styles.time]}>
              {formatTime(createdAt)}
            </Text>
          </View>
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  name: {
    ...obType.small,
    color: obColors.sageInk,
    marginBottom: 2,
    // In line with the words in the bubble.
    marginLeft: SENDER_PHOTO_SIZE + spacing.sm + spacing.md,
  },
  badge: {
    alignItems: 'center',
    backgroundColor: obColors.sage,
    borderRadius: obRadius.round,
    height: SENDER_PHOTO_SIZE,
    justifyContent: 'center',
  },
  time: { alignSelf: 'flex-end', marginTop: 2 },
});
