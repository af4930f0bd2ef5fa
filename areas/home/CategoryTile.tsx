import { Pressable, StyleSheet, Text } from 'react-native';

import {
  SERVICES_COMING_SOON_TAG,
  servicesComingSoonRowLabel,
  servicesRowLabel,
} from '@/areas/catalogue/services-copy';
import { CatalogSlotPhoto } from '@/areas/catalogue/SlotPhoto';
import { TILE_LABEL_MAX_FONT_SCALE } from '@/areas/home/home-layout';
import { ObStatusTag } from '@/components/ObStatusTag';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { Category } from '@/services/catalogue/catalog.service';
import { customerCategoryLabel } from '@/services/catalogue/customer-category-label';

type CategoryTileProps = {
  category: Category;
  /** Its photo slot. */
  slot: string;
  isComingSoon: boolean;
  requestFirst: boolean;
  onPress: () => void;
};

export function CategoryTile({
  category,
  slot,
  isComingSoon,
  requestFirst,
  onPress,
}: CategoryTileProps) {
  const name = customerCategoryLabel(category);
  return (
    <Pressable
      accessibilityLabel={
        isComingSoon ? servicesComingSoonRowLabel(name) : servicesRowLabel(name, null, requestFirst)
      }
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [styles.tile, pressed && styles.pressed]}
      testID={`category-tile-${category.slug}`}
    >
      <CatalogSlotPhoto category={category} slot={slot} style={styles.photo} />
      <Text maxFontSizeMultiplier={TILE_LABEL_MAX_FONT_SCALE} numberOfLines={2} style={styles.name}>
        {name}
      </Text>
      {isComingSoon ? <ObStatusTag label={SERVICES_COMING_SOON_TAG} tone="oat" /> : null}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  tile: { flex: 1, gap: spacing.sm },
  pressed: { opacity: 0.7 },
  photo: { aspectRatio: 1.25, backgroundColor: obColors.soft, borderRadius: obRadius.photo },
  name: { ...obType.label, color: obColors.ink },
});
