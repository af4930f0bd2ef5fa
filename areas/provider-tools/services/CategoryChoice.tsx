import { useQuery } from '@tanstack/react-query';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { categorySections } from '@/areas/catalogue/category-sections';
import type { useCatalogCategories } from '@/areas/catalogue/useCatalogCategories';
import type { AddingService } from '@/areas/provider-tools/services/useAddService';
import { Button } from '@/components/Button';
import { CheckChip } from '@/components/CheckChip';
import { ErrorState } from '@/components/ErrorState';
import { ObStatusTag } from '@/components/ObStatusTag';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { catalogGroupsQuery } from '@/services/catalogue/catalog.cache';
import type { Category } from '@/services/catalogue/catalog.service';

type CategoryChoiceProps = {
  adding: AddingService;
  catalogue: ReturnType<typeof useCatalogCategories>;
};

export function CategoryChoice({ adding, catalogue }: CategoryChoiceProps) {
  return (
    <View style={styles.block}>
      <Text style={styles.label}>Category</Text>
      <Categories adding={adding} catalogue={catalogue} />
    </View>
  );
}

const isFound = ({ name, description }: Category, wanted: string) =>
  [name, description ?? ''].some((words) => words.toLowerCase().includes(wanted));

function Categories({ adding, catalogue }: CategoryChoiceProps) {
  const { data: groups = [] } = useQuery(catalogGroupsQuery);
  const { data: categories, isFetching, refetch } = catalogue;
  const { search, category: chosen } = adding.form;

  if (!categories)
    return isFetching ? (
      <ActivityIndicator accessibilityLabel="Loading services" color={obColors.action} />
    ) : (
      <ErrorState
        appearance="original-blue"
        compact
        onRetry={() => void refetch()}
        title="Service categories unavailable"
      />
    );

  const wanted = search.trim().toLowerCase();
  const found = categories.filter((category) => isFound(category, wanted));
  if (found.length === 0)
    return (
      <View key="none" style={styles.none}>
        <Text accessibilityLiveRegion="polite" style={styles.noneText}>
          No matching services.
        </Text>
        <Button
          appearance="original-blue"
          fullWidth={false}
          onPress={() => adding.searchFor('')}
          size="sm"
          title="Clear search"
          variant="ghost"
        />
      </View>
    );
  return (
    <View accessibilityLabel="Category" accessibilityRole="radiogroup" style={styles.sections}>
      {categorySections(found, groups).map(({ id, title, items }) => (
        <View key={id} style={styles.block}>
          {title ? (
            <Text accessibilityRole="header" style={styles.group}>
              {title}
            </Text>
          ) : null}
          <View style={styles.chips}>
            {items.map((category) => (
              <CategoryChip
                key={category.id}
                category={category}
                isAdded={adding.wholeIds.includes(category.id)}
                isChosen={category.id === chosen?.id}
                onPress={() => adding.chooseCategory(category)}
              />
            ))}
          </View>
        </View>
      ))}
    </View>
  );
}

type CategoryChipProps = {
  category: Category;
  /** All of it is offered already. */
  isAdded: boolean;
  isChosen: boolean;
  onPress: () => void;
};

function CategoryChip({ category, isAdded, isChosen, onPress }: CategoryChipProps) {
  const { id, name, showToCustomers } = category;
  const isRecruiting = showToCustomers === false;
  const tags = [isRecruiting && 'Recruiting', isAdded && 'Added'].filter(Boolean);
  return (
    <CheckChip
      accessibilityHint={tags.join(', ') || undefined}
      checkTestID={`category-${id}-check`}
      isChosen={isChosen}
      label={name}
      onPress={onPress}
      paddingHorizontal={spacing.md}
      role="radio"
    >
      <Text style={[styles.name, isChosen && styles.chosenName]}>{name}</Text>
      {tags.length > 0 ? (
        // By itself a tag stands at the top of its row.
        <View style={styles.tags}>
          {isRecruiting ? (
            <ObStatusTag label="Recruiting" testID={`category-recruiting-badge-${id}`} tone="oat" />
          ) : null}
          {isAdded ? (
            <ObStatusTag label="Added" testID={`category-added-${id}`} tone="sage" />
          ) : null}
        </View>
      ) : null}
    </CheckChip>
  );
}

const styles = StyleSheet.create({
  block: { gap: spacing.sm },
  label: { ...obType.bodyStrong, color: obColors.ink },
  sections: { gap: spacing.base },
  group: { ...obType.metaStrong, color: obColors.inkBody },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  name: { ...obType.body, color: obColors.ink, flexShrink: 1 },
  chosenName: { ...obType.bodyStrong, color: obColors.action },
  tags: { flexDirection: 'row', gap: spacing.xs },
  none: { alignItems: 'center', columnGap: spacing.sm, flexDirection: 'row', flexWrap: 'wrap' },
  noneText: { ...obType.body, color: obColors.inkBody },
});
