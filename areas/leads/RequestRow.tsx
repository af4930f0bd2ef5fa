import { Pressable, StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import SlotPhoto from '@/areas/catalogue/SlotPhoto';
import { requestAreaWords, requestBudgetWords, requestTitle } from '@/areas/leads/lead-words';
import { requestTimingWords, shortAgo, shortAgoSpoken } from '@/areas/leads/request-time-words';
import { ObStatusTag } from '@/components/ObStatusTag';
import {
  NARROW_WIDTH,
  obColors,
  obFont,
  obRadius,
  obSize,
  obType,
} from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import { useMinute } from '@/hooks/useNow';
import type { ProviderJobRequest } from '@/services/requests/job-request.types';
import type { TimeWindowTable } from '@/services/requests/time-windows';

const PHOTO_WIDTH = 66;
const MAX_FONT_SCALE = 1.6;

type RequestRowProps = {
  request: ProviderJobRequest;
  onPress: () => void;
  /** A line under the row. */
  separator?: boolean;
  windows?: TimeWindowTable;
  /** The photo slot of the request's category, or null for none. */
  dashboardPhoto?: string | null;
  testID?: string;
};

/** One customer request in a short list. */
export function RequestRow({
  request,
  onPress,
  separator = true,
  windows,
  dashboardPhoto = null,
  testID,
}: RequestRowProps) {
  const now = useMinute();
  // Large letters need more lines.
  const { width, fontScale } = useWindowDimensions();
  const maxLines = fontScale > 1 ? undefined : 2;
  const hasRoomBeside = width / fontScale >= NARROW_WIDTH;
  const isNew = !request.viewedAt;
  const title = requestTitle(request);
  const details = [
    requestBudgetWords(request),
    requestAreaWords(request),
    requestTimingWords(request, now, windows),
  ].filter(Boolean);
  const age = shortAgo(request.createdAt, now);
  const ageWords = age ? (
    <Text maxFontSizeMultiplier={MAX_FONT_SCALE} style={styles.detail}>
      {age}
    </Text>
  ) : null;
  const newTag = isNew ? (
    <ObStatusTag label="New" testID={testID && `${testID}-new`} tone="soft" />
  ) : null;

  return (
    <Pressable
      accessibilityLabel={[
        title,
        isNew && 'new',
        ...details,
        shortAgoSpoken(request.createdAt, now),
      ]
        .filter(Boolean)
        .join(', ')}
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
      testID={testID}
    >
      {dashboardPhoto ? <SlotPhoto slot={dashboardPhoto} style={styles.photo} /> : null}
      <View style={styles.words}>
        <View style={styles.firstLine}>
          <Text
            maxFontSizeMultiplier={MAX_FONT_SCALE}
            numberOfLines={maxLines}
            style={[styles.title, isNew && styles.newTitle]}
          >
            {title}
          </Text>
          {hasRoomBeside ? null : ageWords}
        </View>
        {hasRoomBeside ? null : newTag}
        {details.map((words, index) => (
          <Text
            key={index}
            maxFontSizeMultiplier={MAX_FONT_SCALE}
            numberOfLines={maxLines}
            style={styles.detail}
          >
            {words}
          </Text>
        ))}
      </View>
      {hasRoomBeside ? (
        <View aria-hidden style={styles.end}>
          {ageWords}
          {newTag}
        </View>
      ) : null}
      {separator ? (
        <View
          style={[styles.separator, dashboardPhoto ? styles.besidePhoto : null]}
          testID={testID && `${testID}-separator`}
        />
      ) : null}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    alignItems: 'flex-start',
    flexDirection: 'row',
    gap: spacing.md,
    minHeight: obSize.target,
    paddingVertical: spacing.md,
  },
  pressed: { opacity: 0.7 },
  photo: {
    aspectRatio: 1.5,
    backgroundColor: obColors.soft,
    borderRadius: obRadius.tag,
    width: PHOTO_WIDTH,
  },
  words: { flex: 1, gap: 2 },
  firstLine: { flexDirection: 'row', gap: spacing.sm },
  title: { ...obType.body, color: obColors.ink, flex: 1 },
  newTitle: { fontFamily: obFont.bold },
  detail: { ...obType.meta, color: obColors.inkBody },
  end: { alignItems: 'flex-end', flexShrink: 0, gap: spacing.xs },
  separator: {
    backgroundColor: obColors.line,
    bottom: 0,
    height: borderWidth.hairline,
    left: 0,
    position: 'absolute',
    right: 0,
  },
  besidePhoto: { left: PHOTO_WIDTH + spacing.md },
});
