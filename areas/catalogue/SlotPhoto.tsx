import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

import type { PhotographedCategory } from '@/areas/catalogue/category-photo';
import { PHOTO_SLOT_FILES } from '@/areas/catalogue/photo-slot-files';
import { photoSlot } from '@/areas/catalogue/photo-slots';
import { useCategoryPhoto } from '@/areas/catalogue/useCategoryPhoto';
import { Image, type ImageProps } from '@/platform/image';

type SlotPhotoProps = {
  /** The id of a photo slot. */
  slot: string;
  /** Size and corners of the frame. */
  style?: StyleProp<ViewStyle>;
  contentFit?: ImageProps['contentFit'];
  /** False: a screen reader says what the picture shows. */
  decorative?: boolean;
  testID?: string;
  imageTestID?: string;
  /** A picture in place of the slot's own. */
  override?: { source: { uri: string }; alt: string; onError?: () => void };
};

/** A picture that the app carries with it, cut to its frame. */
export default function SlotPhoto({
  slot,
  style,
  contentFit = 'cover',
  decorative = true,
  testID = `slot-photo-${slot}`,
  imageTestID = `${testID}-image`,
  override,
}: SlotPhotoProps) {
  const { file, alt, position } = photoSlot(slot);
  const spoken = decorative
    ? ({ 'aria-hidden': true } as const)
    : ({
        accessible: true,
        accessibilityRole: 'image',
        accessibilityLabel: override?.alt ?? alt,
      } as const);

  return (
    <View {...spoken} style={[style, styles.frame]} testID={testID}>
      <Image
        accessible={false}
        contentFit={contentFit}
        contentPosition={(override ? undefined : position) ?? 'center'}
        onError={override?.onError}
        recyclingKey={`${slot}:${override?.source.uri ?? file}`}
        source={override?.source ?? PHOTO_SLOT_FILES[file]}
        style={styles.picture}
        testID={imageTestID}
      />
    </View>
  );
}

type CatalogSlotPhotoProps = Omit<SlotPhotoProps, 'override'> & { category: PhotographedCategory };

/** A category's own photo, and the slot's picture where there is none or it can't be loaded. */
export function CatalogSlotPhoto({ category, ...frame }: CatalogSlotPhotoProps) {
  const { source, onError } = useCategoryPhoto(category);
  const override =
    source.kind === 'remote' ? { source: source.source, alt: source.alt, onError } : undefined;
  return <SlotPhoto {...frame} override={override} />;
}

const styles = StyleSheet.create({
  frame: { overflow: 'hidden' },
  picture: { width: '100%', height: '100%' },
});
