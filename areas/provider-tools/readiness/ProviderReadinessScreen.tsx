import { useQuery } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { APPLICATION_FORM_MAX_WIDTH } from '@/areas/onboarding/application-steps';
import { allItems, deriveWorkPhotoCounts } from '@/areas/provider-tools/readiness/checklist';
import { ItemList } from '@/areas/provider-tools/readiness/ItemList';
import { ReadinessStatus } from '@/areas/provider-tools/readiness/ReadinessStatus';
import { WorkPhotosStepCard } from '@/areas/provider-tools/WorkPhotosStepCard';
import { ErrorState } from '@/components/ErrorState';
import { Wallet } from '@/components/icons';
import { LinkRow } from '@/components/LinkRow';
import { ReadRecord } from '@/components/ReadRecord';
import { Screen } from '@/components/Screen';
import { SectionTitle } from '@/components/SectionTitle';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { useOnReturn } from '@/hooks/useOnReturn';
import type { ReadinessChecklist, WorkPhotosStatus } from '@/services/provider/provider-self.types';
import { readinessQuery, workPhotosStatusQuery } from '@/services/provider/provider-standing.cache';

const FAILED = "Couldn't load your checklist";

/** Whether requests reach a Service Provider yet, and what stands in their way. */
export function ProviderReadinessScreen() {
  const { bottom } = useSafeAreaInsets();
  // The steps are taken on other screens: whoever comes from one has to see it done.
  const checklist = useQuery({ ...readinessQuery, refetchOnMount: 'always' });
  const photos = useQuery({ ...workPhotosStatusQuery, refetchOnMount: 'always' });
  const readBoth = () => Promise.all([checklist.refetch(), photos.refetch()]);
  const readAgain = () => void readBoth();
  useOnReturn(readAgain);
  return (
    <Screen
      fallback={Routes.PROVIDER_TABS.PROVIDER_PROFILE}
      title="Readiness checklist"
      testID="provider-readiness-screen"
    >
      <ReadRecord
        cards={3}
        failure={
          <ErrorState
            appearance="original-blue"
            message="Check your connection and try again."
            onRetry={readAgain}
            title={FAILED}
          />
        }
        loading="Loading readiness checklist"
        notRefreshed={FAILED}
        read={checklist}
        record={checklist.data}
        refresh={readBoth}
        style={[styles.page, { paddingBottom: bottom + 2 * spacing.base }]}
      >
        {(record) => <Checklist checklist={record} photos={photos.data} />}
      </ReadRecord>
    </Screen>
  );
}

type ChecklistProps = {
  checklist: ReadinessChecklist;
  photos: WorkPhotosStatus | undefined;
};

function Checklist({ checklist, photos }: ChecklistProps) {
  const router = useRouter();
  const { missing, teamChecking, done } = checklist;
  const hasPayoutItem = allItems(checklist).some(({ key }) => key === 'payout_account');
  return (
    <>
      <ReadinessStatus checklist={checklist} />
      <WorkPhotosStepCard
        {...deriveWorkPhotoCounts(photos, checklist)}
        onAddPhoto={() => router.push(Routes.PROVIDER.PORTFOLIO)}
        testID="readiness-work-photos-card"
      />
      <ItemList
        items={missing}
        name="missing"
        none="Nothing missing right now."
        title="What is missing"
      />
      {hasPayoutItem ? null : (
        <View testID="readiness-section-payout">
          <SectionTitle title="Payout account" />
          <LinkRow
            icon={Wallet}
            separator={false}
            subtitle="Set where your job earnings are sent"
            testID="readiness-payout-account-link"
            title="Payout account"
            value="Manage"
            to={Routes.PROVIDER.PAYOUT_SETTINGS}
          />
        </View>
      )}
      <ItemList
        items={teamChecking}
        name="checking"
        none="Nothing waiting on our team right now."
        tag="Checking"
        title="What our team is checking"
      />
      <ItemList
        items={done}
        name="done"
        none="Completed steps will show here."
        tag="Done"
        title="Done"
      />
    </>
  );
}

const styles = StyleSheet.create({
  page: { maxWidth: APPLICATION_FORM_MAX_WIDTH },
});
