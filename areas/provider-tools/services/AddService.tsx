import { StyleSheet, Text, View } from 'react-native';

import { useCatalogCategories } from '@/areas/catalogue/useCatalogCategories';
import { FormButtons } from '@/components/FormButtons';
import { CategoryChoice } from '@/areas/provider-tools/services/CategoryChoice';
import { JobTypeChoice } from '@/areas/provider-tools/services/JobTypeChoice';
import type { AddingService } from '@/areas/provider-tools/services/useAddService';
import { NamedBox } from '@/components/NamedBox';
import { Revealed } from '@/components/RevealingScrollView';
import { SearchField } from '@/components/SearchField';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

/** One more service: first its category, then all of it or one job type. */
export function AddService({ adding }: { adding: AddingService }) {
  const catalogue = useCatalogCategories();
  const { category, search } = adding.form;
  return (
    <NamedBox accessibilityLabel="Add a service" role="group" style={styles.panel}>
      <Text accessibilityRole="header" style={styles.title}>
        Add a service
      </Text>
      {catalogue.data?.length ? (
        <SearchField
          accessibilityLabel="Search services"
          inputTestID="services-search-input"
          onChangeText={adding.searchFor}
          placeholder="Search services"
          value={search}
        />
      ) : null}
      <CategoryChoice adding={adding} catalogue={catalogue} />
      {/* It stands below many categories: it comes into view when one is chosen, and once it has all its rows. */}
      <Revealed key={category?.id} call={category ? (adding.jobTypes ? 2 : 1) : 0}>
        {category ? <JobTypeChoice adding={adding} category={category} /> : null}
        <View style={styles.buttons}>
          <FormButtons
            disabled={!adding.canAdd}
            loading={adding.isAdding}
            onCancel={adding.clear}
            onPress={adding.add}
            title="Add"
          />
        </View>
      </Revealed>
    </NamedBox>
  );
}

const styles = StyleSheet.create({
  panel: { gap: spacing.base },
  title: { ...obType.title, color: obColors.ink },
  buttons: { paddingTop: spacing.base },
});
