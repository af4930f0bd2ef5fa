import { StyleSheet } from 'react-native';

import { getCategoryIcon } from '@/areas/catalogue/category-icons';
import type { useCatalogCategories } from '@/areas/catalogue/useCatalogCategories';
import { MissingList } from '@/areas/onboarding/MissingList';
import { NamedBox } from '@/components/NamedBox';
import { SelectRow } from '@/components/SelectRow';
import { spacing } from '@/components/theme/tokens';

const NOT_YET = "Customers can't book this yet.";

type CategoryListProps = {
  catalogue: ReturnType<typeof useCatalogCategories>;
  picked: readonly string[];
  onToggle: (id: string) => void;
};

export function CategoryList({ catalogue, picked, onToggle }: CategoryListProps) {
  const { data: categories } = catalogue;
  if (!categories) return <MissingList name="services" read={catalogue} spinnerSize="large" />;
  return (
    <NamedBox accessibilityLabel="Service categories" role="group" style={styles.list}>
      {categories.map(({ id, slug, name, showToCustomers }) => {
        const note = showToCustomers === false ? NOT_YET : undefined;
        return (
          <SelectRow
            key={id}
            accessibilityHint={note}
            accessibilityLabel={`${name} service category`}
            appearance="original-blue"
            icon={getCategoryIcon(slug, name)}
            kind="checkbox"
            onPress={() => onToggle(id)}
            selected={picked.includes(id)}
            subtitle={note}
            title={name}
          />
        );
      })}
    </NamedBox>
  );
}

const styles = StyleSheet.create({ list: { gap: spacing.sm } });
