import { ScrollView, StyleSheet, View } from 'react-native';

import {
  SERVICES_CLEAR_SEARCH,
  SERVICES_SEARCH_LABEL,
  servicesPillLabel,
} from '@/areas/catalogue/services-copy';
import type { ServicePill } from '@/areas/catalogue/services/service-filters';
import type { ServicesLayout } from '@/areas/catalogue/services/services-layout';
import { Chip } from '@/components/Chip';
import { SearchField } from '@/components/SearchField';
import { obColors, obSize, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import { homeSearchPrompt } from '@/constants/home-copy';
import { CATALOG_SEARCH_MAX_LENGTH } from '@/services/catalogue/catalog-search.service';

/** What the search box needs beside its words: its ends, the magnifier, the gap after it and the clear button. */
const SEARCH_BOX_EXTRAS = 28 + 20 + 10 + 44;

type SearchAndPillsProps = {
  layout: ServicesLayout;
  /** The names on the rows. */
  names: readonly string[];
  input: string;
  onType: (text: string) => void;
  pills: readonly ServicePill[];
  /** Null while a search runs over all groups. */
  selected: string | null;
  onSelect: (key: string) => void;
};

/** Stays under the header band while the list scrolls. */
export function SearchAndPills({
  layout,
  names,
  input,
  onType,
  pills,
  selected,
  onSelect,
}: SearchAndPillsProps) {
  const { gutter } = layout;
  const prompt = homeSearchPrompt(
    names,
    layout.contentWidth - 2 * gutter - SEARCH_BOX_EXTRAS,
    obType.body.fontSize,
  );

  return (
    <View style={styles.block} testID="services-sticky">
      <View style={{ paddingHorizontal: gutter }}>
        <SearchField
          accessibilityLabel={SERVICES_SEARCH_LABEL}
          clear={{
            label: SERVICES_CLEAR_SEARCH,
            onPress: () => onType(''),
            testID: 'services-search-clear',
          }}
          inputTestID="services-search-input"
          maxLength={CATALOG_SEARCH_MAX_LENGTH}
          onChangeText={onType}
          placeholder={prompt}
          testID="services-search-field"
          value={input}
        />
      </View>
      <ScrollView
        contentContainerStyle={[styles.pills, { paddingHorizontal: gutter }]}
        horizontal
        keyboardShouldPersistTaps="handled"
        showsHorizontalScrollIndicator={false}
        testID="services-pills"
      >
        {pills.map(({ key, label }) => (
          <Chip
            key={key}
            appearance="original-blue"
            chosenLook="filled"
            isChosen={key === selected}
            label={label}
            onPress={() => onSelect(key)}
            oneLine
            role="button"
            spoken={servicesPillLabel(label)}
            style={[styles.pill, { maxWidth: layout.pillMaxWidth }]}
            testID={`services-pill-${key}`}
            textStyle={obType.label}
          />
        ))}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  block: {
    backgroundColor: obColors.surface,
    borderBottomColor: obColors.line,
    borderBottomWidth: borderWidth.thin,
    gap: spacing.sm,
    paddingVertical: spacing.sm,
  },
  pills: { gap: spacing.sm },
  pill: { minWidth: obSize.target },
});
