import { Pressable, StyleSheet, Text, View } from 'react-native';

import {
  SERVICES_COMING_SOON_TAG,
  servicesComingSoonRowLabel,
} from '@/areas/catalogue/services-copy';
import { NamedBox } from '@/components/NamedBox';
import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import type { Category } from '@/services/catalogue/catalog.service';
import { customerCategoryLabel } from '@/services/catalogue/customer-category-label';

export type CategoryChipsProps = {
  title: string;
  /** What a screen reader calls the block, where the title alone is too short. */
  spokenTitle?: string;
  categories: readonly Category[];
  isComingSoon: (categoryId: string) => boolean;
  requestFirst: boolean;
  onPress: (category: Category) => void;
  testID?: string;
};

export function CategoryChips({
  title,
  spokenTitle,
  categories,
  isComingSoon,
  requestFirst,
  onPress,
  testID,
}: CategoryChipsProps) {
  const spoken = (label: string, soon: boolean) => {
    if (soon) return servicesComingSoonRowLabel(label);
    return requestFirst ? `${label}, start a request` : `Browse ${label}`;
  };
  return (
    <NamedBox accessibilityLabel={spokenTitle} style={styles.block} testID={testID}>
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
      <View style={styles.chips}>
        {categories.map((category) => {
          const label = customerCategoryLabel(category);
          const soon = isComingSoon(category.id);
          return (
            <Pressable
              key={category.id}
              accessibilityLabel={spoken(label, soon)}
              accessibilityRole="button"
              onPress={() => onPress(category)}
              style={({ pressed }) => [
                styles.chip,
                soon && styles.soonChip,
                pressed && styles.pressed,
              ]}
              testID={`search-chip-${category.slug}`}
            >
              <Text style={[styles.label, soon && styles.soonLabel]}>
                {soon ? `${label} - ${SERVICES_COMING_SOON_TAG}` : label}
              </Text>
            </Pressable>
          );
        })}
      </View>
    </NamedBox>
  );
}

const styles = StyleSheet.create({
  block: { gap: spacing.md },
  title: { ...obType.title, color: obColors.ink },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  chip: {
    backgroundColor: obColors.soft,
    borderColor: obColors.soft,
    borderRadius: obRadius.round,
    borderWidth: borderWidth.thin,
    justifyContent: 'center',
    maxWidth: '100%',
    minHeight: obSize.target,
    paddingHorizontal: spacing.base,
    paddingVertical: spacing.sm,
  },
  soonChip: { backgroundColor: obColors.oat, borderColor: obColors.oat },
  pressed: { opacity: 0.7 },
  label: { ...obType.metaStrong, color: obColors.action },
  soonLabel: { color: obColors.oatInk },
});
