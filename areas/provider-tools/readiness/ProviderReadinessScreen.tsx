import { useQuery } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { RefreshControl, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { APPLICATION_FORM_MAX_WIDTH } from '@/areas/onboarding/application-steps';
import { allItems, deriveWorkPhotoCounts } from '@/areas/provider-tools/readiness/checklist';
import { ItemList } from '@/areas/provider-tools/readiness/ItemList';
import { ReadinessStatus } from '@/areas/provider-tools/readiness/ReadinessStatus';
import { WorkPhotosStepCard } from '@/areas/provider-tools/WorkPhotosStepCard';
import { ErrorState } from '@/components/ErrorState';
import { Wallet } from '@/components/icons';
import { ListRow } from '@/components/ListRow';
import { RetryCard } from '@/components/RetryLine';
import { ScreenHeader } from '@/components/ScreenHeader';
import { SectionTitle } from '@/components/SectionTitle';
import { SkeletonCard } from '@/components/Skeleton';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { useOnReturn } from '@/hooks/useOnReturn';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { usePull } from '@/hooks/usePull';
import { readinessQuery, workPhotosStatusQuery } from '@/services/provider/provider-standing.cache';

const FAILED = "Couldn't load your checklist";

/** Whether requests reach a Service Provider yet, and what stands in their way. */
export const ProviderReadinessScreen = () => (
  <View style={styles.screen} testID="provider-readiness-screen">
    <ScreenHeader fallback={Routes.PROVIDER_TABS.PROVIDER_PROFILE} title="Readiness checklist" />
    <Checklist />
  </View>
);

function Checklist() {
  const router = useRouter();
  const { bottom } = useSafeAreaInsets();
  const gutter = { paddingHorizontal: usePhoneGutter() };
  // The steps are taken on other screens: whoever comes from one has to see it done.
  const checklist = useQuery({ ...readinessQuery, refetchOnMount: 'always' });
  const photos = useQuery({ ...workPhotosStatusQuery, refetchOnMount: 'always' });
  const readBoth = () => Promise.all([checklist.refetch(), photos.refetch()]);
  const readAgain = () => void readBoth();
  useOnReturn(readAgain);
  const pull = usePull(readBoth);

  const { data } = checklist;
  if (checklist.isPending) {
    return (
      <View
        accessibilityLabel="Loading readiness checklist"
        accessible
        aria-busy
        style={[styles.column, gutter]}
      >
        <SkeletonCard />
        <SkeletonCard />
        <SkeletonCard />
      </View>
    );
  }
  if (!data) {
    return (
      <ErrorState
        appearance="original-blue"
        message="Check your connection and try again."
        onRetry={readAgain}
        title={FAILED}
      />
    );
  }
  const { missing, teamChecking, done } = data;
  const hasPayoutItem = allItems(data).some(({ key }) => key === 'payout_account');
  return (
    <ScrollView
      contentContainerStyle={{ paddingBottom: bottom + spacing.base }}
      refreshControl={
        <RefreshControl {...pull} colors={[obColors.action]} tintColor={obColors.action} />
      }
    >
      <View style={[styles.column, gutter]}>
        {checklist.isError ? (
          <RetryCard isBusy={checklist.isFetching} onRetry={readAgain} text={FAILED} />
        ) : null}
        <ReadinessStatus checklist={data} />
        <WorkPhotosStepCard
          {...deriveWorkPhotoCounts(photos.data, data)}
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
            <ListRow
              appearance="original-blue"
              icon={Wallet}
              onPress={() => router.push(Routes.PROVIDER.PAYOUT_SETTINGS)}
              separator={false}
              subtitle="Set where your job earnings are sent"
              testID="readiness-payout-account-link"
              title="Payout account"
              value="Manage"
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
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  screen: { backgroundColor: obColors.surface, flex: 1 },
  column: {
    alignSelf: 'center',
    gap: spacing.base,
    maxWidth: APPLICATION_FORM_MAX_WIDTH,
    paddingVertical: spacing.base,
    width: '100%',
  },
});
