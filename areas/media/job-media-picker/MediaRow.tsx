import { StyleSheet, Text, View } from 'react-native';

import { statusText } from '@/areas/media/job-media-picker/copy';
import {
  inkOf,
  ItemStatus,
  RemoveButton,
  RetryButton,
  type ItemProps,
} from '@/areas/media/job-media-picker/ItemControls';
import type { IconComponent } from '@/components/icons';
import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { formatClock } from '@/utils/duration-format';

type MediaRowProps = ItemProps & {
  icon: IconComponent;
  /** "Video 2"; its length follows. */
  title: string;
  /** The title as it is read aloud, where it is another. */
  spokenTitle?: string;
};

/** One video or voice note of a request with its state and controls. */
export function MediaRow({ icon: Icon, title, spokenTitle = title, ...props }: MediaRowProps) {
  const { item } = props;
  const text = statusText(item);
  const isFailed = item.status === 'failed';
  return (
    <View style={[styles.row, isFailed && styles.failedRow]}>
      <View accessible accessibilityLabel={`${spokenTitle}, ${text}`} style={styles.about}>
        <Icon color={obColors.action} size={22} />
        <View style={styles.words}>
          <Text style={styles.title}>{`${title}, ${formatClock(item.durationMs)}`}</Text>
          <Text style={[styles.text, { color: inkOf(item) }]}>{text}</Text>
        </View>
        <ItemStatus item={item} />
      </View>
      <RetryButton {...props} />
      <RemoveButton {...props} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    alignItems: 'center',
    backgroundColor: obColors.surface,
    borderColor: obColors.line,
    borderRadius: obRadius.field,
    borderWidth: 1,
    flexDirection: 'row',
    minHeight: obSize.target,
    paddingLeft: spacing.md,
    paddingVertical: spacing.xs,
  },
  failedRow: { borderColor: obColors.danger },
  about: { alignItems: 'center', flex: 1, flexDirection: 'row', gap: spacing.md },
  words: { flex: 1 },
  title: { ...obType.bodyStrong, color: obColors.ink },
  text: obType.small,
});
