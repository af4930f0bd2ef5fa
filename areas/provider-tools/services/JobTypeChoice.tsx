import { useQuery } from '@tanstack/react-query';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import {
  ALL_BUT_REMOVED,
  categoryNotes,
  EVERY_JOB_TYPE,
  jobTypeHint,
} from '@/areas/provider-tools/services/service-words';
import type { AddingService } from '@/areas/provider-tools/services/useAddService';
import { ErrorState } from '@/components/ErrorState';
import { ListRow } from '@/components/ListRow';
import { Notice } from '@/components/Notice';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { Category } from '@/services/catalogue/catalog.service';
import { servicesContextQuery } from '@/services/provider/provider-work.cache';

type JobTypeChoiceProps = { adding: AddingService; category: Category };

/** All of the chosen category, or one of its job types. */
export function JobTypeChoice({ adding, category }: JobTypeChoiceProps) {
  const { data: context } = useQuery(servicesContextQuery);
  return (
    <View style={styles.block}>
      {categoryNotes(category, context, adding.whole).map((note) => (
        <Notice key={note} text={note} />
      ))}
      <Text style={styles.label}>Job type</Text>
      <JobTypes adding={adding} category={category} />
    </View>
  );
}

function JobTypes({ adding, category }: JobTypeChoiceProps) {
  const { detail, jobTypes, whole } = adding;
  const { jobType: chosen } = adding.form;
  const allJobs = `All ${category.name} jobs`;

  if (!jobTypes)
    return detail.isFetching ? (
      <ActivityIndicator accessibilityLabel="Loading job types" color={obColors.action} />
    ) : (
      <ErrorState
        appearance="original-blue"
        compact
        onRetry={() => void detail.refetch()}
        title="Service options unavailable"
      />
    );
  if (jobTypes.length === 0)
    return (
      <ListRow
        appearance="original-blue"
        selected
        separator={false}
        subtitle="This service has no separate job types"
        testID="specialty-whole-category"
        title={allJobs}
      />
    );
  return (
    <>
      <Text style={styles.hint}>{jobTypeHint(whole)}</Text>
      <View accessibilityLabel="Job type" accessibilityRole="radiogroup">
        <Option
          isAdded={whole !== undefined}
          isChosen={chosen === 'all'}
          onPress={() => adding.chooseJobType('all')}
          subtitle={whole?.hasSpecialtyExclusions ? ALL_BUT_REMOVED : EVERY_JOB_TYPE}
          testID="specialty-all-jobs"
          title={allJobs}
        />
        {jobTypes.map((jobType) => (
          <Option
            key={jobType.id}
            isAdded={adding.isAdded(jobType)}
            isChosen={chosen !== 'all' && chosen?.id === jobType.id}
            onPress={() => adding.chooseJobType(jobType)}
            title={jobType.name}
          />
        ))}
      </View>
    </>
  );
}

type OptionProps = {
  title: string;
  subtitle?: string;
  isAdded: boolean;
  isChosen: boolean;
  onPress: () => void;
  testID?: string;
};

const Option = ({ isAdded, isChosen, ...row }: OptionProps) => (
  <ListRow
    appearance="original-blue"
    disabled={isAdded}
    radio
    selected={isChosen && !isAdded}
    showChevron={false}
    value={isAdded ? 'Added' : undefined}
    {...row}
  />
);

const styles = StyleSheet.create({
  block: { gap: spacing.sm },
  label: { ...obType.bodyStrong, color: obColors.ink },
  hint: { ...obType.meta, color: obColors.inkBody },
});
