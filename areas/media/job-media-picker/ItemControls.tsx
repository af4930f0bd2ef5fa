import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native';

import type { JobMediaUploads } from '@/areas/media/useJobMediaUploads';
import { AlertCircle, Check, RefreshCw, X } from '@/components/icons';
import { obColors, obRadius, obSize } from '@/components/theme/original-blue';
import type { MediaUploadItem } from '@/services/media/media-upload-queue';

export type ItemProps = {
  item: MediaUploadItem;
  uploads: Pick<JobMediaUploads, 'retry' | 'remove'>;
  /** "job photo 2" */
  noun: string;
};

/** It can still be sent, but something is wrong with it. */
const hasWarning = ({ status, error }: MediaUploadItem) => status === 'staged' && !!error;

/** The colour in which an item's state is written. */
export function inkOf(item: MediaUploadItem): string {
  if (item.status === 'failed') return obColors.danger;
  return hasWarning(item) ? obColors.oatInk : obColors.inkBody;
}

/** Whether an item is in, on its way, or needs a look. A failed one says so by its colour. */
export function ItemStatus({ item }: { item: MediaUploadItem }) {
  const { status } = item;
  if (status === 'failed') return null;
  if (hasWarning(item))
    return <AlertCircle color={obColors.oatInk} size={18} accessibilityLabel="" />;
  if (status === 'stored' || status === 'staged')
    return <Check color={obColors.successInk} size={18} />;
  return <ActivityIndicator color={obColors.action} size="small" />;
}

export function RetryButton({ item, uploads, noun }: ItemProps) {
  if (item.status !== 'failed') return null;
  return (
    <Pressable
      accessibilityLabel={`Try adding ${noun} again`}
      accessibilityRole="button"
      onPress={() => uploads.retry(item.localId)}
      style={({ pressed }) => [styles.target, pressed && styles.pressed]}
    >
      <View aria-hidden style={styles.disc}>
        <RefreshCw color={obColors.danger} size={18} />
      </View>
    </Pressable>
  );
}

export function RemoveButton({ item, uploads, noun }: ItemProps) {
  return (
    <Pressable
      accessibilityLabel={`Remove ${noun}`}
      accessibilityRole="button"
      onPress={() => uploads.remove(item.localId)}
      style={({ pressed }) => [styles.target, pressed && styles.pressed]}
    >
      <View aria-hidden style={styles.disc}>
        <X color={obColors.inkMuted} size={18} />
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  target: {
    alignItems: 'center',
    height: obSize.target,
    justifyContent: 'center',
    width: obSize.target,
  },
  // Stands out on any photo.
  disc: {
    alignItems: 'center',
    backgroundColor: obColors.surface,
    borderRadius: obRadius.round,
    height: 28,
    justifyContent: 'center',
    width: 28,
  },
  pressed: { opacity: 0.6 },
});
