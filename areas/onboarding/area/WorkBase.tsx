import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { PinPanel } from '@/areas/onboarding/area/PinPanel';
import type { WorkArea } from '@/areas/onboarding/area/useWorkArea';
import { outsideMarketMessage } from '@/areas/places/outside-market';
import { Button } from '@/components/Button';
import { FormError } from '@/components/FormError';
import { Check } from '@/components/icons';
import { SectionTitle } from '@/components/SectionTitle';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

const LOCATING = 'Getting your location…';

/** The spot that somebody works from: the phone's own position, or a pin. */
export function WorkBase({ area }: { area: WorkArea }) {
  const { base, markets, market, isOutside } = area;
  const { pin, isLocating } = base;
  const [showsPanel, setShowsPanel] = useState(false);
  const togglePanel = () => {
    setShowsPanel(!showsPanel);
    base.forgetPasteProblem();
  };

  return (
    <View style={styles.section}>
      <SectionTitle title="Where you work from" />
      {pin && !isOutside ? (
        <View accessible accessibilityLiveRegion="polite" style={styles.set}>
          <Check color={obColors.successInk} size={16} strokeWidth={3} />
          <Text style={styles.setWords}>Location set</Text>
        </View>
      ) : null}
      <Button
        accessibilityHint={markets.data?.length && !market ? 'Pick your market first.' : undefined}
        appearance="original-blue"
        busyTitle={LOCATING}
        disabled={!market}
        loading={isLocating}
        onPress={() => void base.locate()}
        title={pin ? 'Update my location' : 'Use my location'}
        variant="outline"
      />
      <Button
        appearance="original-blue"
        aria-expanded={showsPanel}
        disabled={isLocating}
        fullWidth={false}
        onPress={togglePanel}
        size="sm"
        style={styles.toggle}
        testID="service-area-pin-toggle"
        title={showsPanel ? 'Hide map pin and address search' : 'Pin on map or search address'}
        variant="ghost"
      />
      {showsPanel ? <PinPanel area={area} /> : null}
      {market && isOutside ? (
        <FormError appearance="original-blue" text={outsideMarketMessage(market.name)} />
      ) : null}
      <FormError appearance="original-blue" text={base.locationProblem} />
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  set: {
    alignItems: 'center',
    alignSelf: 'flex-start',
    backgroundColor: obColors.success,
    borderRadius: obRadius.tag,
    flexDirection: 'row',
    gap: spacing.xs,
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.xs,
  },
  setWords: { ...obType.metaStrong, color: obColors.successInk, flexShrink: 1 },
  // Its words begin where the others do.
  toggle: { alignSelf: 'flex-start', marginLeft: -spacing.md },
});
