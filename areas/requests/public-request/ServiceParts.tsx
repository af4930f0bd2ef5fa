/** Choosing what a request is for: the service, and its job type. */
import type { Ref } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { ServiceChoiceState } from '@/areas/requests/public-request/useServiceChoice';
import { sectionSpoken } from '@/areas/requests/request-copy';
import { InlineError, neededTag, Tag, TAG_WORDS } from '@/areas/requests/request-form/Step';
import { RadioChips } from '@/components/RadioChips';
import { RetryLine } from '@/components/RetryLine';
import { Skeleton } from '@/components/Skeleton';
import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { HOME_LOAD_ERROR_TITLE } from '@/constants/home-copy';
import { customerCategoryLabel } from '@/services/catalogue/customer-category-label';

const PICK = 'Choose a service';

/** Services in outline, enough for a phone's screen: what stands below them must not move away under a finger. */
const CHIP_WIDTHS = Array.from({ length: 24 }, (_, index) => 80 + ((index * 47) % 100));

type ServicePickerProps = {
  service: ServiceChoiceState;
  ref: Ref<View>;
  onChoose: ServiceChoiceState['chooseService'];
  showErrors: boolean;
};

export function ServicePicker({ service, ref, onChoose, showErrors }: ServicePickerProps) {
  const { categories, categoryId, list, serviceSlug } = service;
  const tag = neededTag(categoryId !== null);
  const chosen = categories.find(({ slug, id }) => slug === serviceSlug || id === categoryId);
  return (
    <View ref={ref} collapsable={false} style={styles.part} testID="public-request-service-picker">
      <View style={styles.titleRow}>
        <Text
          accessibilityLabel={sectionSpoken(PICK, TAG_WORDS[tag])}
          accessibilityRole="header"
          style={styles.title}
        >
          {PICK}
        </Text>
        <Tag tag={tag} />
      </View>
      {list.isLoading ? (
        <View
          accessible
          accessibilityLabel="Loading services"
          accessibilityRole="progressbar"
          style={styles.loading}
        >
          {CHIP_WIDTHS.map((width, index) => (
            <Skeleton
              key={index}
              width={width}
              height={obSize.target}
              borderRadius={obRadius.round}
            />
          ))}
        </View>
      ) : null}
      {list.isError && categories.length === 0 ? (
        <RetryLine onRetry={() => void list.refetch()} text={HOME_LOAD_ERROR_TITLE} />
      ) : null}
      <RadioChips
        appearance="original-blue"
        hideLabel
        label={PICK}
        onChange={(slug) => {
          const category = categories.find((one) => one.slug === slug);
          if (category) onChoose(category);
        }}
        options={categories.map((category) => ({
          value: category.slug,
          label: customerCategoryLabel(category),
          testID: `public-request-category-${category.slug}`,
        }))}
        value={chosen?.slug ?? null}
      />
      {showErrors && !categoryId ? (
        <InlineError message="Choose a service to request quotes for." />
      ) : null}
    </View>
  );
}

type JobTypesProps = {
  service: ServiceChoiceState;
  onChoose: (subcategoryId: string | null) => void;
};

const GENERAL = '';

export function JobTypes({ service, onChoose }: JobTypesProps) {
  const { jobTypes, name, subcategoryId } = service;
  return (
    <View testID="public-request-subcategories">
      <RadioChips
        appearance="original-blue"
        label="Job type (optional)"
        onChange={(id) => onChoose(id || null)}
        options={[
          { value: GENERAL, label: `General ${name || 'request'}` },
          ...jobTypes.map((type) => ({
            value: type.id,
            label: type.name,
            testID: `public-request-subcat-${type.slug ?? type.id}`,
          })),
        ]}
        value={subcategoryId ?? GENERAL}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  part: { gap: spacing.md },
  titleRow: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  title: { ...obType.title, color: obColors.ink, flex: 1 },
  loading: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
