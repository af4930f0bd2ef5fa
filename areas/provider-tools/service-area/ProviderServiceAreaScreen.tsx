import { useQuery } from '@tanstack/react-query';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { APPLICATION_FORM_MAX_WIDTH } from '@/areas/onboarding/application-steps';
import { AreaChangeForm } from '@/areas/provider-tools/service-area/AreaChangeForm';
import { CurrentArea } from '@/areas/provider-tools/service-area/CurrentArea';
import { LatestChange } from '@/areas/provider-tools/service-area/LatestChange';
import { SendAreaBar } from '@/areas/provider-tools/service-area/SendAreaBar';
import { useAreaForm } from '@/areas/provider-tools/service-area/useAreaForm';
import { RetryLine } from '@/components/RetryLine';
import { RevealingScrollView } from '@/components/RevealingScrollView';
import { Screen } from '@/components/Screen';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { useOnReturn } from '@/hooks/useOnReturn';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useSteadyRead } from '@/hooks/useSteadyRead';
import { marketsQuery } from '@/services/onboarding/application.cache';
import {
  isWaiting,
  type ProviderServiceAreaState,
  type ServiceArea,
} from '@/services/places/service-areas.service';
import { ownAreaQuery } from '@/services/provider/provider-standing.cache';

/** Where a Service Provider works, which decides whose requests they get, and how they ask to work elsewhere. */
export function ProviderServiceAreaScreen() {
  const own = useSteadyRead(useQuery(ownAreaQuery));
  const markets = useSteadyRead(useQuery(marketsQuery));
  useOnReturn(() => void own.refetch());
  const gutter = { paddingHorizontal: usePhoneGutter() };
  const problem =
    own.isError || markets.isError ? (
      <RetryLine
        isBusy={own.isFetching || markets.isFetching}
        label="Retry"
        onRetry={() => {
          void own.refetch();
          void markets.refetch();
        }}
        text="Couldn't load your service area."
      />
    ) : null;

  return (
    <Screen fallback={Routes.PROVIDER_TABS.PROVIDER_PROFILE} title="Service area">
      {own.data && markets.data ? (
        <Area key={inForce(own.data)} markets={markets.data} own={own.data} problem={problem} />
      ) : (
        <View style={[styles.waiting, gutter]}>
          {problem ?? (
            <ActivityIndicator
              accessibilityLabel="Loading your service area"
              color={obColors.action}
            />
          )}
        </View>
      )}
    </Screen>
  );
}

/** Once another area is in force, the form begins from that one. */
const inForce = (own: ProviderServiceAreaState): string =>
  [own.currentArea?.id, own.currentRadiusKm, own.currentLatitude, own.currentLongitude].join();

type AreaProps = {
  own: ProviderServiceAreaState;
  markets: ServiceArea[];
  /** An older state stays in sight when it can't be read again. */
  problem: React.ReactNode;
};

function Area({ own, markets, problem }: AreaProps) {
  const form = useAreaForm(own, markets);
  const gutter = { paddingHorizontal: usePhoneGutter() };
  const { latestChange } = own;
  return (
    <>
      <RevealingScrollView keyboardShouldPersistTaps="handled" style={styles.filling}>
        <View style={[styles.column, gutter]} testID="service-area-column">
          {problem}
          {latestChange ? <LatestChange change={latestChange} /> : null}
          <CurrentArea own={own} />
          {isWaiting(latestChange) ? null : <AreaChangeForm form={form} />}
        </View>
      </RevealingScrollView>
      {isWaiting(latestChange) ? null : <SendAreaBar form={form} />}
    </>
  );
}

const styles = StyleSheet.create({
  waiting: { paddingVertical: spacing.xl },
  filling: { flex: 1 },
  column: {
    alignSelf: 'center',
    gap: spacing.lg,
    maxWidth: APPLICATION_FORM_MAX_WIDTH,
    paddingVertical: spacing.base,
    width: '100%',
  },
});
