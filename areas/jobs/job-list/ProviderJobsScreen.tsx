import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { MessagesButton } from '@/areas/chat/MessagesButton';
import { ProviderTabHeader } from '@/areas/frames/ProviderTabHeader';
import { JobRows } from '@/areas/jobs/job-list/JobRows';
import { JobsLoading } from '@/areas/jobs/job-list/ListStates';
import { filterGroups, type JobList, useJobList } from '@/areas/jobs/job-list/useJobList';
import { ErrorState } from '@/components/ErrorState';
import { FilterModal } from '@/components/FilterModal';
import { HeaderIconButton } from '@/components/HeaderIconButton';
import { ListFilter } from '@/components/icons';
import { obColors } from '@/components/theme/original-blue';
import { layout } from '@/components/theme/tokens';
import { ViewTabs } from '@/components/ViewTabs';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';
import type { ProviderJobView } from '@/services/provider/provider-work.cache';
import type { ChoiceOption } from '@/utils/tab-labels';

const VIEWS: readonly ChoiceOption<ProviderJobView>[] = [
  { value: 'active', label: 'Active' },
  { value: 'completed', label: 'Completed' },
  { value: 'cancelled', label: 'Cancelled' },
];
const FILTERS = 'Sort and date filters';

/** Every job that a Service Provider has or had. */
export function ProviderJobsScreen() {
  const { isDesktop } = useResponsive();
  const gutter = usePhoneGutter();
  const list = useJobList();
  const [isFiltering, setIsFiltering] = useState(false);
  const { filterCount } = list;

  return (
    <View style={styles.screen}>
      <ProviderTabHeader
        actionsBeforeBell={
          <>
            <HeaderIconButton
              count={filterCount}
              label={FILTERS}
              onPress={() => setIsFiltering(true)}
              spoken={filterCount > 0 ? `${FILTERS}, ${filterCount}` : FILTERS}
              testID="provider-jobs-filter"
            >
              <ListFilter color={obColors.headerInk} size={24} />
            </HeaderIconButton>
            {isDesktop ? null : <MessagesButton testID="provider-jobs-messages" />}
          </>
        }
        idPrefix="provider-jobs"
        title="Jobs"
      />
      <View style={[styles.views, { paddingHorizontal: gutter }]}>
        <ViewTabs
          accessibilityLabel="Job status"
          appearance="original-blue"
          onSelect={list.setView}
          options={VIEWS}
          selected={list.view}
          testID="provider-jobs-views"
          wrapLabels
        />
      </View>
      <Body list={list} />
      <FilterModal
        appearance="original-blue"
        groups={filterGroups(list.view)}
        initialValue={list.filters}
        onApply={(filters) => {
          list.setFilters(filters);
          setIsFiltering(false);
        }}
        onClose={() => setIsFiltering(false)}
        title="Sort & Date"
        visible={isFiltering}
      />
    </View>
  );
}

function Body({ list }: { list: JobList }) {
  if (list.isLoading) return <JobsLoading />;
  if (list.hasAnyReadFailed && list.bookings.length === 0) {
    return (
      <ErrorState
        actionAccessibilityLabel="Retry loading jobs"
        appearance="original-blue"
        onRetry={list.readAgain}
        title="Couldn't load jobs"
      />
    );
  }
  return <JobRows list={list} />;
}

const styles = StyleSheet.create({
  screen: { backgroundColor: obColors.surface, flex: 1 },
  views: { alignSelf: 'center', maxWidth: layout.listMaxWidth, width: '100%' },
});
