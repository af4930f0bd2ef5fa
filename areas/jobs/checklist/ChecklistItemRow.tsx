import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';

import { tagsOf } from '@/areas/jobs/checklist/checklist-rules';
import { useChecklistItem } from '@/areas/jobs/checklist/useChecklistItem';
import { Camera, CheckCircle2 } from '@/components/icons';
import { LazyImage } from '@/components/LazyImage';
import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import type { BookingPhoto } from '@/services/bookings/booking-photos.service';
import type { JobChecklistItem } from '@/services/bookings/job-checklist.service';

const MARK = 28;

type ChecklistItemRowProps = {
  jobId: string;
  item: JobChecklistItem;
  isEditable: boolean;
  uploadPhoto: (uri: string) => Promise<BookingPhoto>;
};

/** One thing to do on site. A tap anywhere on its words ticks it. */
export function ChecklistItemRow({ jobId, item, isEditable, uploadPhoto }: ChecklistItemRowProps) {
  const { isBusy, tick, addPhoto } = useChecklistItem(jobId, item, isEditable, uploadPhoto);
  const { title, description, photoId, photoUrl } = item;
  const isDone = item.isCompleted === true;
  const isOff = !isEditable || isBusy;
  const tags = tagsOf(item);
  return (
    <View style={styles.item}>
      <Pressable
        accessibilityHint={[description, tags].filter(Boolean).join('. ') || undefined}
        accessibilityLabel={title}
        accessibilityRole="checkbox"
        aria-checked={isDone}
        aria-disabled={isOff}
        disabled={isOff}
        onPress={tick}
        style={({ pressed }) => [styles.tick, pressed && styles.faint]}
      >
        {isDone ? (
          <CheckCircle2 color={obColors.successInk} size={MARK} />
        ) : (
          <View style={styles.ring} />
        )}
        <View style={styles.words}>
          <Text style={[styles.title, isDone && styles.done]}>{title}</Text>
          {description ? <Text style={styles.detail}>{description}</Text> : null}
          {tags ? <Text style={styles.detail}>{tags}</Text> : null}
        </View>
      </Pressable>
      <View style={styles.photoLine}>
        {photoUrl ? (
          <LazyImage
            accessibilityLabel={`Photo for ${title}`}
            source={photoUrl}
            style={styles.photo}
          />
        ) : photoId ? (
          <Text style={styles.detail}>Photo added</Text>
        ) : null}
        {isEditable ? (
          <PhotoButton
            isBusy={isBusy}
            label={photoUrl || photoId ? 'Replace photo' : 'Add photo'}
            onPress={addPhoto}
            title={title}
          />
        ) : null}
      </View>
    </View>
  );
}

type PhotoButtonProps = { label: string; title: string; isBusy: boolean; onPress: () => void };

const PhotoButton = ({ label, title, isBusy, onPress }: PhotoButtonProps) => (
  <Pressable
    accessibilityLabel={`${label} for ${title}`}
    accessibilityRole="button"
    aria-busy={isBusy}
    aria-disabled={isBusy}
    disabled={isBusy}
    onPress={onPress}
    style={({ pressed }) => [styles.photoButton, pressed && styles.faint]}
  >
    {isBusy ? (
      <ActivityIndicator color={obColors.action} size="small" />
    ) : (
      <Camera color={obColors.action} size={20} />
    )}
    <Text style={styles.photoWords}>{label}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  item: {
    borderBottomColor: obColors.line,
    borderBottomWidth: borderWidth.thin,
    paddingBottom: spacing.sm,
    paddingTop: spacing.sm,
  },
  tick: {
    alignItems: 'flex-start',
    flexDirection: 'row',
    gap: spacing.md,
    minHeight: obSize.target,
    paddingVertical: spacing.sm,
  },
  faint: { opacity: 0.6 },
  ring: {
    borderColor: obColors.inputEdge,
    borderRadius: MARK / 2,
    borderWidth: borderWidth.thick,
    height: MARK,
    width: MARK,
  },
  words: { flex: 1, gap: 2, paddingTop: 2 },
  title: { ...obType.bodyStrong, color: obColors.ink },
  done: { color: obColors.inkMuted, textDecorationLine: 'line-through' },
  detail: { ...obType.meta, color: obColors.inkBody },
  photoLine: {
    alignItems: 'center',
    columnGap: spacing.md,
    flexDirection: 'row',
    flexWrap: 'wrap',
    paddingLeft: MARK + spacing.md,
  },
  photo: { borderRadius: obRadius.photo, height: 80, width: 80 },
  photoButton: {
    alignItems: 'center',
    flexDirection: 'row',
    gap: spacing.sm,
    minHeight: obSize.target,
    minWidth: obSize.target,
  },
  photoWords: { ...obType.label, color: obColors.action },
});
