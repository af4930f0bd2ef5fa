import { useQuery } from '@tanstack/react-query';
import { RefreshControl, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { LEVEL_SCREEN_TITLE } from '@/areas/account/provider-level';
import { AllLevels } from '@/areas/provider-tools/level/AllLevels';
import { LevelSummary } from '@/areas/provider-tools/level/LevelSummary';
import { ErrorState } from '@/components/ErrorState';
import { RetryLine } from '@/components/RetryLine';
import { ScreenHeader } from '@/components/ScreenHeader';
import { SkeletonCard } from '@/components/Skeleton';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { usePull } from '@/hooks/usePull';
import { useResponsive } from '@/hooks/useResponsive';
import { tierProgressionQuery } from '@/services/payments/earnings.cache';

const FAILED = "Couldn't load your level";

/** A Service Provider's level, its commission, and how the next one is reached. */
export const TierProgressionScreen = () => (
  <View style={styles.screen}>
    <ScreenHeader fallback={Routes.PROVIDER_TABS.PROVIDER_PROFILE} title={LEVEL_SCREEN_TITLE} />
    <Level />
  </View>
);

function Level() {
  const { isPhone } = useResponsive();
  const { bottom } = useSafeAreaInsets();
  const gutter = { paddingHorizontal: usePhoneGutter() };
  // A notice about a new level leads here: it has to show that one.
  const { data, isPending, isError, isRefetching, refetch } = useQuery({
    ...tierProgressionQuery,
    refetchOnMount: 'always',
  });
  const readAgain = () => void refetch();
  const pull = usePull(refetch);

  if (isPending) {
    return (
      <View
        accessibilityLabel="Loading your level"
        accessible
        aria-busy
        style={[styles.page, gutter]}
      >
        <SkeletonCard />
        <SkeletonCard />
      </View>
    );
  }
  if (!data) return <ErrorState appearance="original-blue" onRetry={readAgain} title={FAILED} />;
  return (
    <ScrollView
      contentContainerStyle={[styles.page, gutter, { paddingBottom: bottom + spacing.lg }]}
      refreshControl={
        <RefreshControl {...pull} colors={[obColors.action]} tintColor={obColors.action} />
      }
    >
      {isError ? (
        <RetryLine isBusy={isRefetching} onRetry={readAgain} text={FAILED} way="link" />
      ) : null}
      <View
        style={isPhone ? styles.column : styles.wide}
        testID={`level-workspace-${isPhone ? 'phone' : 'wide'}`}
      >
        <View style={!isPhone && styles.half}>
          <LevelSummary progression={data} />
        </View>
        <View style={!isPhone && styles.half}>
          <AllLevels progression={data} />
        </View>
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  screen: { backgroundColor: obColors.surface, flex: 1 },
  page: { paddingTop: spacing.base },
  column: { gap: spacing.lg },
  wide: {
    alignItems: 'flex-start',
    alignSelf: 'center',
    flexDirection: 'row',
    gap: spacing.xl,
    maxWidth: 1040,
    width: '100%',
  },
  half: { flex: 1 },
});
