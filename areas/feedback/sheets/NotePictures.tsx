import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { NOTE_MAX_PICTURES } from '@/areas/feedback/sheets/note-pictures';
import type { useNotePictures } from '@/areas/feedback/sheets/useNotePictures';
import { Button, type ButtonProps } from '@/components/Button';
import { ClipboardList, ImagePlus, X } from '@/components/icons';
import { borderRadius, colors, spacing, typography } from '@/components/theme/tokens';
import { MIN_TOUCH_TARGET } from '@/constants/accessibility';
import { Image } from '@/platform/image';

type NotePicturesProps = ReturnType<typeof useNotePictures> & {
  /** The note is being sent. */
  busy: boolean;
};

/** The two ways to add pictures to a note, and those that were added. */
export function NotePictures({
  pictures,
  message,
  isAdding,
  pick,
  paste,
  remove,
  busy,
}: NotePicturesProps) {
  const isOff = busy || isAdding || pictures.length >= NOTE_MAX_PICTURES;
  return (
    <View style={styles.block}>
      <View style={styles.ways}>
        <Pill
          accessibilityLabel={`Add pictures, ${pictures.length} of ${NOTE_MAX_PICTURES}`}
          disabled={isOff}
          icon={ImagePlus}
          onPress={pick}
          testID="type-note-add-pictures"
          title="Add pictures"
        />
        <Pill
          accessibilityLabel="Paste a picture"
          disabled={isOff}
          icon={ClipboardList}
          onPress={paste}
          testID="type-note-paste-picture"
          title="Paste picture"
        />
      </View>
      <Text style={styles.small} testID="type-note-picture-count">
        {`${pictures.length} of ${NOTE_MAX_PICTURES} pictures`}
      </Text>
      {pictures.length > 0 ? (
        <ScrollView
          contentContainerStyle={styles.thumbs}
          horizontal
          keyboardShouldPersistTaps="handled"
          showsHorizontalScrollIndicator={false}
          testID="type-note-thumbs"
        >
          {pictures.map((picture, place) => (
            <View key={picture.previewUri} style={styles.thumb}>
              <Image
                accessibilityLabel={`Picture ${place + 1}`}
                accessible
                contentFit="cover"
                source={{ uri: picture.previewUri }}
                style={styles.picture}
              />
              <Pressable
                accessibilityLabel={`Remove picture ${place + 1}`}
                accessibilityRole="button"
                aria-disabled={busy}
                disabled={busy}
                onPress={() => remove(picture)}
                style={({ pressed }) => [styles.remove, pressed && styles.pressed]}
              >
                <View style={styles.cross}>
                  <X color={colors.white} size={14} strokeWidth={3} />
                </View>
              </Pressable>
            </View>
          ))}
        </ScrollView>
      ) : null}
      {message ? (
        <Text
          accessibilityLiveRegion="polite"
          style={styles.small}
          testID="type-note-picture-message"
        >
          {message}
        </Text>
      ) : null}
    </View>
  );
}

const Pill = (props: ButtonProps) => (
  <Button fullWidth={false} size="sm" style={styles.pill} variant="secondary" {...props} />
);

const THUMB = 64;
const CROSS = 24;

const styles = StyleSheet.create({
  block: { gap: spacing.sm },
  ways: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  pill: { borderRadius: borderRadius.full, paddingHorizontal: spacing.base },
  small: { ...typography.caption, color: colors.textSecondary },
  thumbs: { gap: spacing.md, paddingRight: spacing.sm, paddingTop: spacing.sm },
  thumb: { height: THUMB, width: THUMB },
  picture: { borderRadius: borderRadius.sm, height: THUMB, width: THUMB },
  // A thumb's target around the small cross in the corner.
  remove: {
    alignItems: 'flex-end',
    height: MIN_TOUCH_TARGET,
    position: 'absolute',
    right: -spacing.sm,
    top: -spacing.sm,
    width: MIN_TOUCH_TARGET,
  },
  pressed: { opacity: 0.7 },
  cross: {
    alignItems: 'center',
    backgroundColor: colors.inverse,
    borderRadius: borderRadius.full,
    height: CROSS,
    justifyContent: 'center',
    width: CROSS,
  },
});
