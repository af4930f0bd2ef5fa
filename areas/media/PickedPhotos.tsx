import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';

import type { useImagePicker } from '@/areas/media/useImagePicker';
import { Plus, X } from '@/components/icons';
import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import { Image } from '@/platform/image';

type PickedPhotosProps = {
  picker: Pick<
    ReturnType<typeof useImagePicker>,
    'localUris' | 'coming' | 'removeImage' | 'showPickerOptions'
  >;
  max: number;
  addLabel: string;
  /** "review photo": a screen reader says "Remove review photo 1". */
  noun: string;
  /** What a screen reader calls the photos themselves, before their number. */
  photoName?: string;
  disabled?: boolean;
};

/** The photos that go with a form, those that are still coming, and a tile that adds more while there is room. */
export function PickedPhotos({
  picker,
  max,
  addLabel,
  noun,
  photoName = 'Photo',
  disabled = false,
}: PickedPhotosProps) {
  const { localUris, coming, removeImage, showPickerOptions } = picker;
  return (
    <View style={styles.tiles}>
      {localUris.map((uri, index) => (
        <View key={uri} style={styles.tile}>
          <Image
            accessibilityLabel={`${photoName} ${index + 1}`}
            accessible
            contentFit="cover"
            source={{ uri }}
            style={styles.photo}
          />
          <Pressable
            accessibilityLabel={`Remove ${noun} ${index + 1}`}
            accessibilityRole="button"
            aria-disabled={disabled}
            disabled={disabled}
            onPress={() => removeImage(index)}
            style={({ pressed }) => [styles.remove, (pressed || disabled) && styles.faint]}
          >
            <View aria-hidden style={styles.disc}>
              <X color={obColors.inkMuted} size={16} />
            </View>
          </Pressable>
        </View>
      ))}
      {Array.from({ length: coming }, (_, index) => (
        <View
          key={index}
          accessibilityLabel="Adding photo"
          accessible
          aria-busy
          style={[styles.tile, styles.photo, styles.coming]}
        >
          <ActivityIndicator color={obColors.action} />
        </View>
      ))}
      {localUris.length + coming < max ? (
        <Pressable
          accessibilityLabel={addLabel}
          accessibilityRole="button"
          aria-disabled={disabled}
          disabled={disabled}
          onPress={showPickerOptions}
          style={({ pressed }) => [styles.tile, styles.add, (pressed || disabled) && styles.faint]}
        >
          <Plus color={obColors.action} size={22} />
          <Text maxFontSizeMultiplier={1.5} style={styles.addText}>
            Add photo
          </Text>
        </Pressable>
      ) : null}
    </View>
  );
}

const TILE = 80;

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  tile: { borderRadius: obRadius.photo, minHeight: TILE, minWidth: TILE },
  photo: {
    backgroundColor: obColors.card,
    borderRadius: obRadius.photo,
    height: TILE,
    width: TILE,
  },
  coming: { alignItems: 'center', justifyContent: 'center' },
  remove: {
    alignItems: 'flex-end',
    height: obSize.target,
    padding: spacing.xs,
    position: 'absolute',
    right: 0,
    top: 0,
    width: obSize.target,
  },
  // Stands out on any photo.
  disc: {
    alignItems: 'center',
    backgroundColor: obColors.surface,
    borderRadius: obRadius.round,
    height: 24,
    justifyContent: 'center',
    width: 24,
  },
  add: {
    alignItems: 'center',
    borderColor: obColors.inputEdge,
    borderStyle: 'dashed',
    borderWidth: borderWidth.thin,
    gap: 2,
    justifyContent: 'center',
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.xs,
  },
  addText: { ...obType.small, color: obColors.action, textAlign: 'center' },
  faint: { opacity: 0.5 },
});
