import { ActivityIndicator, StyleSheet } from 'react-native';

import { getCategoryIcon } from '@/areas/catalogue/category-icons';
import type { useCatalogCategories } from '@/areas/catalogue/useCatalogCategories';
import { NamedBox } from '@/components/NamedBox';
import { RetryLine } from '@/components/RetryLine';
import { SelectRow } from '@/components/SelectRow';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

const NOT_YET = "Customers can't book this yet.";

type CategoryListProps = {
  catalogue: ReturnType<typeof useCatalogCategories>;
  picked: readonly string[];
  onToggle: (id: string) => void;
};

export function CategoryList({ catalogue, picked, onToggle }: CategoryListProps) {
  const { data: categories, isError, isFetching, refetch } = catalogue;
  if (!categories && isError) {
    return (
      <RetryLine
        appearance="original-blue"
        isBusy={isFetching}
        label="Retry"
        onRetry={() => void refetch()}
        text="Couldn't load services."
        way="link"
      />
    );
  }
  if (!categories) {
    return (
      <ActivityIndicator
        accessibilityLabel="Loading services"
        color={obColors.action}
        size="large"
      />
    );
  }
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
