import { useQuery, useQueryClient } from '@tanstack/react-query';
import { RefreshControl, StyleSheet, Text, View } from 'react-native';

import { TimeOffSection } from '@/areas/jobs/hours/TimeOffSection';
import { OnlineSwitch } from '@/areas/leads/OnlineSwitch';
import { RequestReadinessNotice } from '@/areas/leads/RequestReadinessNotice';
import { Clock } from '@/components/icons';
import { LinkRow } from '@/components/LinkRow';
import { LoadingBlock } from '@/components/LoadingBlock';
import { RevealingScrollView } from '@/components/RevealingScrollView';
import { Screen } from '@/components/Screen';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';
import {
  availabilityChanged,
  myProfileQuery,
  timeOffQuery,
} from '@/services/provider/provider-work.cache';

/** All that decides when a Service Provider takes work. */
export function AvailabilitySettingsScreen() {
  const queryClient = useQueryClient();
  const { isPhone } = useResponsive();
  const page = [styles.page, { paddingHorizontal: usePhoneGutter() }];
  const timeOff = useQuery(timeOffQuery);
  return (
    <Screen fallback={Routes.PROVIDER_TABS.PROVIDER_PROFILE} title="Availability">
      {!timeOff.isFetched ? (
        <LoadingBlock cards={3} name="Loading your availability" style={page} />
      ) : (
        <RevealingScrollView
          keyboardShouldPersistTaps="handled"
          refreshControl={
            <RefreshControl
              colors={[obColors.action]}
              onRefresh={() => void availabilityChanged(queryClient)}
              refreshing={timeOff.isRefetching}
            />
          }
        >
          <View style={[page, !isPhone && styles.columns]}>
            <View style={!isPhone && styles.controls}>
              <Controls />
            </View>
            <View style={!isPhone && styles.timeOff}>
              <TimeOffSection read={timeOff} />
            </View>
          </View>
        </RevealingScrollView>
      )}
    </Screen>
  );
}

function Controls() {
  const { data: profile } = useQuery(myProfileQuery);
  return (
    <View style={styles.section}>
      <OnlineSwitch />
      <RequestReadinessNotice readiness={profile?.requestReadiness} />
      <Text style={styles.footnote}>Booked jobs and quotes you sent stay as they are.</Text>
      <LinkRow icon={Clock} separator={false} title="Weekly hours" to={Routes.PROVIDER.SCHEDULE} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: {
    alignSelf: 'center',
    gap: spacing.base,
    maxWidth: 1120,
    paddingVertical: spacing.base,
    width: '100%',
  },
  columns: { alignItems: 'flex-start', flexDirection: 'row', gap: spacing.xl },
  controls: { flex: 0.85, minWidth: 250 },
  timeOff: { flex: 1.5, minWidth: 360 },
  section: { gap: spacing.sm },
  footnote: { ...obType.meta, color: obColors.inkBody },
});
