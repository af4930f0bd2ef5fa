import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';

import { PHOTOS_FULL_COPY } from '@/areas/media/job-media-picker/copy';
import { PhotoTile, tileStyles } from '@/areas/media/job-media-picker/PhotoTile';
import type { MediaAdding } from '@/areas/media/job-media-picker/useMediaAdding';
import { MediaButton } from '@/areas/media/MediaButton';
import type { JobMediaUploads } from '@/areas/media/useJobMediaUploads';
import { Camera, Plus } from '@/components/icons';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

/** How the buttons that add something stand while nothing can be added. */
export type AddingState = { disabled: boolean; busy: boolean };

type PhotoSectionProps = { adding: MediaAdding; state: AddingState; uploads: JobMediaUploads };

export function PhotoSection({ adding, state, uploads }: PhotoSectionProps) {
  const photos = uploads.items.filter(({ kind }) => kind === 'photo');
  const hasRoom = adding.photoRoom > 0;
  return (
    <>
      <View style={tileStyles.grid}>
        {photos.map((item, index) => (
          <PhotoTile key={item.localId} item={item} uploads={uploads} number={index + 1} />
        ))}
        {hasRoom ? <AddPhotoTile {...state} onPress={() => adding.addPhotos('library')} /> : null}
      </View>
      {hasRoom ? (
        <MediaButton
          accessibilityLabel="Take a job photo with the camera"
          {...state}
          icon={Camera}
          onPress={() => adding.addPhotos('camera')}
          title="Take a photo"
        />
      ) : (
        <Text style={styles.full} testID="media-photos-full">
          {PHOTOS_FULL_COPY}
        </Text>
      )}
    </>
  );
}

function AddPhotoTile({ disabled, busy, onPress }: AddingState & { onPress: () => void }) {
  return (
    <View style={tileStyles.cell}>
      <Pressable
        accessibilityLabel="Add a job photo"
        accessibilityRole="button"
        aria-busy={busy}
        aria-disabled={disabled}
        disabled={disabled}
        onPress={onPress}
        style={({ pressed }) => [
          tileStyles.square,
          styles.addTile,
          (pressed || disabled) && styles.faint,
        ]}
        testID="media-add-photo"
      >
        {busy ? (
          <ActivityIndicator color={obColors.action} size="small" />
        ) : (
          <View aria-hidden>
            <Plus color={obColors.action} size={24} />
          </View>
        )}
        <Text style={styles.addTitle}>Add photo</Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  full: { ...obType.meta, color: obColors.inkBody },
  addTile: {
    alignItems: 'center',
    backgroundColor: obColors.soft,
    borderColor: obColors.action,
    borderStyle: 'dashed',
    borderWidth: 1,
    gap: spacing.xs,
    justifyContent: 'center',
    padding: spacing.xs,
  },
  addTitle: { ...obType.label, color: obColors.action, textAlign: 'center' },
  faint: { opacity: 0.5 },
});
