import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { CatalogueSearch } from '@/areas/catalogue/search/useSearch';
import { ListFilter } from '@/components/icons';
import { SearchField } from '@/components/SearchField';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import { CATALOG_SEARCH_MAX_LENGTH } from '@/services/catalogue/catalog-search.service';

type SearchBarProps = { search: CatalogueSearch; autoFocus: boolean; onFilters: () => void };

export function SearchBar({ search, autoFocus, onFilters }: SearchBarProps) {
  const { count } = search.filters;
  const isOn = count > 0;
  return (
    <View style={styles.bar}>
      <View style={styles.field}>
        <SearchField
          accessibilityLabel="Search services and Service Providers"
          autoFocus={autoFocus}
          inputTestID="search-field"
          maxLength={CATALOG_SEARCH_MAX_LENGTH}
          onChangeText={search.setText}
          onSubmitEditing={search.submit}
          placeholder="What do you need?"
          value={search.text}
        />
      </View>
      <Pressable
        accessibilityLabel={isOn ? `Open search filters, ${count} on` : 'Open search filters'}
        accessibilityRole="button"
        onPress={onFilters}
        style={({ pressed }) => [styles.filters, isOn && styles.on, pressed && styles.pressed]}
        testID="search-filter-button"
      >
        <ListFilter color={isOn ? obColors.headerInk : obColors.action} size={22} />
        {isOn ? <Text style={styles.count}>{count}</Text> : null}
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', gap: spacing.sm },
  field: { flex: 1 },
  filters: {
    alignItems: 'center',
    backgroundColor: obColors.soft,
    borderColor: obColors.soft,
    borderRadius: obRadius.search,
    borderWidth: borderWidth.thin,
    flexDirection: 'row',
    gap: spacing.xs,
    justifyContent: 'center',
    minHeight: 52,
    minWidth: 52,
    paddingHorizontal: spacing.md,
  },
  on: { backgroundColor: obColors.action, borderColor: obColors.action },
  pressed: { opacity: 0.7 },
  count: { ...obType.label, color: obColors.headerInk },
});
