import { useQuery } from '@tanstack/react-query';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { LEVEL_SCREEN_TITLE } from '@/areas/account/provider-level';
import { AllLevels } from '@/areas/provider-tools/level/AllLevels';
import { LevelSummary } from '@/areas/provider-tools/level/LevelSummary';
import { ErrorState } from '@/components/ErrorState';
import { ReadRecord } from '@/components/ReadRecord';
import { Screen } from '@/components/Screen';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { useResponsive } from '@/hooks/useResponsive';
import { tierProgressionQuery } from '@/services/payments/earnings.cache';

const FAILED = "Couldn't load your level";

/** A Service Provider's level, its commission, and how the next one is reached. */
export function TierProgressionScreen() {
  const { isPhone } = useResponsive();
  const { bottom } = useSafeAreaInsets();
  // A notice about a new level leads here: it has to show that one.
  const read = useQuery({ ...tierProgressionQuery, refetchOnMount: 'always' });
  return (
    <Screen fallback={Routes.PROVIDER_TABS.PROVIDER_PROFILE} title={LEVEL_SCREEN_TITLE}>
      <ReadRecord
        failure={
          <ErrorState
            appearance="original-blue"
            onRetry={() => void read.refetch()}
            title={FAILED}
          />
        }
        loading="Loading your level"
        notRefreshed={FAILED}
        read={read}
        record={read.data}
        refresh={read.refetch}
        style={[styles.page, { paddingBottom: bottom + spacing.lg }]}
      >
        {(progression) => (
          <View
            style={isPhone ? styles.column : styles.columns}
            testID={`level-workspace-${isPhone ? 'phone' : 'wide'}`}
          >
            <View style={!isPhone && styles.half}>
              <LevelSummary progression={progression} />
            </View>
            <View style={!isPhone && styles.half}>
              <AllLevels progression={progression} />
            </View>
          </View>
        )}
      </ReadRecord>
    </Screen>
  );
}

const styles = StyleSheet.create({
  page: { maxWidth: 1080 },
  column: { gap: spacing.lg },
  columns: { alignItems: 'flex-start', flexDirection: 'row', gap: spacing.xl },
  half: { flex: 1 },
});
