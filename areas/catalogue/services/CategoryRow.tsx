import { Pressable, StyleSheet, Text, View } from 'react-native';

import {
  SERVICES_COMING_SOON_TAG,
  servicesComingSoonRowLabel,
  servicesRowLabel,
} from '@/areas/catalogue/services-copy';
import { CatalogSlotPhoto } from '@/areas/catalogue/SlotPhoto';
import { ChevronRight } from '@/components/icons';
import { ObStatusTag } from '@/components/ObStatusTag';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import type { Category } from '@/services/catalogue/catalog.service';
import { customerCategoryLabel } from '@/services/catalogue/customer-category-label';

type CategoryRowProps = {
  category: Category;
  /** Its photo slot. */
  slot: string;
  photoWidth: number;
  /** One of several side by side. */
  isCard: boolean;
  isComingSoon: boolean;
  requestFirst: boolean;
  onPress: (category: Category) => void;
};

export function CategoryRow({
  category,
  slot,
  photoWidth,
  isCard,
  isComingSoon,
  requestFirst,
  onPress,
}: CategoryRowProps) {
  const { slug } = category;
  const name = customerCategoryLabel(category);
  return (
    <Pressable
      accessibilityLabel={
        isComingSoon
          ? servicesComingSoonRowLabel(name)
          : servicesRowLabel(name, category.description?.trim(), requestFirst)
      }
      accessibilityRole="button"
      onPress={() => onPress(category)}
      style={({ pressed }) => [styles.row, isCard && styles.card, pressed && styles.pressed]}
      testID={`services-row-${slug}`}
    >
      <View style={[styles.photoBox, { width: photoWidth }]} testID={`services-photo-box-${slug}`}>
        <CatalogSlotPhoto
          category={category}
          slot={slot}
          style={styles.photo}
          testID={`services-photo-${slug}`}
        />
      </View>
      <View style={styles.words}>
        <Text style={styles.name} testID={`services-row-name-${slug}`}>
          {name}
        </Text>
        {isComingSoon ? (
          <ObStatusTag
            label={SERVICES_COMING_SOON_TAG}
            testID={`services-coming-soon-${slug}`}
            tone="oat"
          />
        ) : null}
      </View>
      <View aria-hidden>
        <ChevronRight color={obColors.inputEdge} size={20} />
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { alignItems: 'center', flexDirection: 'row', flex: 1, gap: spacing.md },
  card: {
    borderColor: obColors.line,
    borderRadius: obRadius.card,
    borderWidth: borderWidth.thin,
    padding: spacing.sm,
  },
  pressed: { opacity: 0.7 },
  photoBox: { aspectRatio: 1.5 },
  photo: { backgroundColor: obColors.soft, borderRadius: obRadius.photo, flex: 1 },
  words: { flex: 1, gap: spacing.xs },
  name: { ...obType.bodyStrong, color: obColors.ink, fontFamily: obType.title.fontFamily },
});
