import { useEffect, useEffectEvent } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { ChevronLeft, ChevronRight, type IconComponent, X } from '@/components/icons';
import { Modal } from '@/components/Modal';
import { StoredPhoto } from '@/components/StoredPhoto';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { closeOnBrowserBack } from '@/platform/back-button';
import { useWindowInsets } from '@/hooks/useWindowInsets';

type ViewedPhoto = {
  source: string;
  /** What the service knows it by, where its link changes. */
  id?: string;
  /** What a screen reader says of it. */
  spoken: string;
  caption?: string;
};

type PhotoViewerProps = {
  photos: readonly ViewedPhoto[];
  index: number;
  onShow: (index: number) => void;
  onClose: () => void;
  onError?: () => void;
  /** Where the photo is one of a row: which one. */
  showsPlace?: boolean;
  /** What a screen reader calls it; else the photo's place in the row. */
  label?: string;
  closeLabel?: string;
  testID?: string;
};

/** One photo on the whole screen. It stands in the tree only while it is open. */
export function PhotoViewer({
  photos,
  index,
  onShow,
  onClose,
  onError,
  showsPlace = true,
  label,
  closeLabel = 'Close photo',
  testID,
}: PhotoViewerProps) {
  const insets = useWindowInsets();
  const close = useEffectEvent(onClose);
  useEffect(() => closeOnBrowserBack(() => close()), []);

  const { length } = photos;
  // A refresh may have taken photos away.
  const shown = Math.min(index, length - 1);
  const photo = photos[shown];
  if (!photo) return null;
  const place = `Photo ${shown + 1} of ${length}`;
  return (
    <Modal
      aria-label={label ?? place}
      animationType="fade"
      navigationBarTranslucent
      onRequestClose={onClose}
      statusBarTranslucent
      visible
    >
      <View
        accessibilityViewIsModal
        style={[styles.viewer, { paddingBottom: insets.bottom, paddingTop: insets.top }]}
        testID={testID}
      >
        <View style={styles.bar}>
          <Text accessibilityLiveRegion="polite" style={styles.count}>
            {showsPlace ? place : null}
          </Text>
          <RoundButton icon={X} label={closeLabel} onPress={onClose} />
        </View>
        <StoredPhoto
          key={photo.source}
          accessibilityLabel={photo.spoken}
          accessible
          contentFit="contain"
          onError={onError}
          id={photo.id}
          link={photo.source}
          style={styles.photo}
        />
        {photo.caption ? <Text style={styles.caption}>{photo.caption}</Text> : null}
        {length > 1 ? (
          <View style={styles.steps}>
            <RoundButton
              icon={ChevronLeft}
              label="Previous photo"
              onPress={() => onShow((shown + length - 1) % length)}
            />
            <RoundButton
              icon={ChevronRight}
              label="Next photo"
              onPress={() => onShow((shown + 1) % length)}
            />
          </View>
        ) : null}
      </View>
    </Modal>
  );
}

type RoundButtonProps = { icon: IconComponent; label: string; onPress: () => void };

function RoundButton({ icon: Icon, label, onPress }: RoundButtonProps) {
  return (
    <Pressable
      accessibilityLabel={label}
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [styles.button, pressed && styles.pressed]}
    >
      <Icon color={obColors.headerInk} size={24} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  viewer: { backgroundColor: obColors.ink, flex: 1 },
  bar: {
    alignItems: 'center',
    flexDirection: 'row',
    gap: spacing.md,
    justifyContent: 'space-between',
    padding: spacing.md,
    paddingLeft: spacing.base,
  },
  count: { ...obType.bodyStrong, color: obColors.headerInk, flex: 1 },
  photo: { flex: 1, width: '100%' },
  caption: {
    ...obType.body,
    color: obColors.headerInk,
    paddingHorizontal: spacing.base,
    paddingTop: spacing.md,
    textAlign: 'center',
  },
  steps: {
    flexDirection: 'row',
    gap: spacing.xl,
    justifyContent: 'center',
    paddingVertical: spacing.base,
  },
  button: {
    alignItems: 'center',
    backgroundColor: 'rgba(255, 255, 255, 0.16)',
    borderRadius: obRadius.round,
    height: 48,
    justifyContent: 'center',
    width: 48,
  },
  pressed: { opacity: 0.7 },
});
