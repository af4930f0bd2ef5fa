import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { AreaCheckStep } from '@/areas/places/AreaCheckStep';
import { useOpenWaitingList } from '@/areas/places/useOpenWaitingList';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { WaitlistPlace } from '@/services/places/waitlist-flow.store';
import { placeOfTown } from '@/services/places/waitlist-place';
import { previewCoverage, type CoveragePreview } from '@/services/places/waitlist.service';
import { saveWebsiteEntry, type WebsiteEntry } from '@/services/places/website-entry.service';
import { selectAreaContinuation } from '@/utils/public-slug-rules';

type Market = { localityId: string; areaId: string; serviceSlug: string | null };

type ProviderMarketCheckProps = {
  /** An earlier choice: asked about again, and passed without a word while it holds. */
  previous?: WebsiteEntry | null;
  onEligible: (market: Market) => void;
};

/** Before an application starts: are Service Providers being taken on where the person works? */
export function ProviderMarketCheck({ previous, onEligible }: ProviderMarketCheckProps) {
  const openWaitingList = useOpenWaitingList('provider');
  const queryClient = useQueryClient();
  const serviceSlug = previous?.serviceSlug ?? null;
  const localityId = previous?.role === 'provider' ? previous.localityId : null;
  /** An earlier choice is asked about first; the form shows once that has decided nothing, or has moved on. */
  const [showsForm, setShowsForm] = useState(localityId === null);

  const joinWaitingList = (place: WaitlistPlace) => {
    const { localityId: town } = place;
    if (town) saveWebsiteEntry({ role: 'provider', localityId: town, serviceSlug }, 'waitlist');
    openWaitingList(serviceSlug ? { ...place, serviceSlug } : place);
  };

  const decide = useEffectEvent((answer: CoveragePreview | null) => {
    setShowsForm(true);
    if (!answer || !localityId) return;
    const verdict = selectAreaContinuation({ role: 'provider', localityId, serviceSlug }, answer);
    if (verdict.next === 'continue' && verdict.areaId) {
      onEligible({ localityId, areaId: verdict.areaId, serviceSlug });
    } else if (verdict.next === 'waitlist' && answer.place) {
      joinWaitingList({ ...placeOfTown(answer.place), localityId });
    }
  });

  useEffect(() => {
    if (!localityId) return;
    let isGone = false;
    void queryClient
      .fetchQuery({
        queryKey: ['provider-application-market', localityId, serviceSlug],
        queryFn: () => previewCoverage({ role: 'provider', localityId, serviceSlug }),
        staleTime: 0,
        retry: false,
      })
      .catch(() => null)
      .then((answer) => {
        if (!isGone) decide(answer);
      });
    return () => {
      isGone = true;
    };
  }, [localityId, serviceSlug, queryClient]);

  if (!showsForm) {
    return (
      <ActivityIndicator accessibilityLabel="Checking your work area" color={obColors.action} />
    );
  }
  return (
    <View style={styles.block}>
      <Text accessibilityRole="header" style={styles.title}>
        Where do you work?
      </Text>
      <Text style={styles.text}>
        Check whether Service Provider applications are open in your city or municipality.
      </Text>
      <AreaCheckStep
        role="provider"
        serviceSlug={serviceSlug}
        openActionLabel="Continue"
        onOpen={({ areaId, localityId: town }) => {
          if (areaId && town) onEligible({ localityId: town, areaId, serviceSlug });
        }}
        onComingSoon={joinWaitingList}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: spacing.base },
  title: { ...obType.titleLarge, color: obColors.ink },
  text: { ...obType.body, color: obColors.inkBody },
});
