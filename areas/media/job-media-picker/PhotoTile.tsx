import { StyleSheet, Text, View } from 'react-native';

import { statusText } from '@/areas/media/job-media-picker/copy';
import {
  inkOf,
  ItemStatus,
  RemoveButton,
  RetryButton,
  type ItemProps,
} from '@/areas/media/job-media-picker/ItemControls';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Image } from '@/platform/image';

/** One photo of a request with its state and controls. */
export function PhotoTile({ number, ...props }: Omit<ItemProps, 'noun'> & { number: number }) {
  const { item } = props;
  const noun = `job photo ${number}`;
  const text = statusText(item);
  const isFailed = item.status === 'failed';
  return (
    <View style={tileStyles.cell}>
      <View style={[tileStyles.square, styles.frame, isFailed && styles.failedFrame]}>
        <View
          accessible
          accessibilityLabel={`Job photo ${number}, ${text}`}
          accessibilityRole="image"
          style={StyleSheet.absoluteFill}
        >
          {item.previewUri ? (
            <Image
              contentFit="cover"
              source={{ uri: item.previewUri }}
              style={StyleSheet.absoluteFill}
            />
          ) : null}
        </View>
        {isFailed ? null : (
          <View aria-hidden style={styles.mark}>
            <ItemStatus item={item} />
          </View>
        )}
        <View style={styles.remove}>
          <RemoveButton {...props} noun={noun} />
        </View>
        <View style={styles.retry}>
          <RetryButton {...props} noun={noun} />
        </View>
      </View>
      {item.status === 'stored' ? null : (
        <Text aria-hidden numberOfLines={3} style={[styles.text, { color: inkOf(item) }]}>
          {text}
        </Text>
      )}
    </View>
  );
}

/** Three squares to a row of a phone, whatever its width. */
export const tileStyles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  cell: { maxWidth: 140, width: '31%' },
  square: { aspectRatio: 1, borderRadius: obRadius.photo, minHeight: 88, width: '100%' },
});

const styles = StyleSheet.create({
  frame: { backgroundColor: obColors.card, overflow: 'hidden' },
  failedFrame: { borderColor: obColors.danger, borderWidth: 2 },
  mark: {
    alignItems: 'center',
    backgroundColor: obColors.surface,
    borderRadius: obRadius.round,
    height: 28,
    justifyContent: 'center',
    left: spacing.sm,
    position: 'absolute',
    top: spacing.sm,
    width: 28,
  },
  remove: { position: 'absolute', right: 0, top: 0 },
  retry: { bottom: 0, position: 'absolute', right: 0 },
  text: { ...obType.small, marginTop: spacing.xs },
});
