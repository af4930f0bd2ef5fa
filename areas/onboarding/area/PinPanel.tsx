import { StyleSheet, Text, View } from 'react-native';

import { useJoinWaitingList } from '@/areas/onboarding/area/useJoinWaitingList';
import type { WorkArea } from '@/areas/onboarding/area/useWorkArea';
import { AreaAddressFinder } from '@/areas/places/AreaAddressFinder';
import { PastedPin } from '@/areas/places/PastedPin';
import { WorkBaseMap } from '@/areas/places/WorkBaseMap';
import { Button } from '@/components/Button';
import { MapPin } from '@/components/icons';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

/** For those who aren't where they work from: find the town, tap the map or paste a pin. */
export function PinPanel({ area }: { area: WorkArea }) {
  const { base, market, strangeTown } = area;
  const joinWaitingList = useJoinWaitingList(area);

  return (
    <View style={styles.panel} testID="service-area-pin-panel">
      <View style={styles.heading}>
        <MapPin color={obColors.action} size={20} />
        <Text style={styles.title}>Pin your work base</Text>
      </View>
      <AreaAddressFinder
        beside="markets"
        // Until the markets are known, no town can be told to be open or closed.
        disabled={base.isLocating || !area.markets.data}
        onSelect={area.chooseTown}
      />
      {area.townNote ? (
        <Text accessibilityLiveRegion="polite" style={styles.text} testID="service-area-town-note">
          {area.townNote}
        </Text>
      ) : null}
      {strangeTown ? (
        <Button
          appearance="original-blue"
          onPress={joinWaitingList}
          testID="service-area-unmatched-waitlist-btn"
          title={`Join waiting list for ${strangeTown.name}`}
          variant="outline"
        />
      ) : null}
      {market ? (
        <>
          <WorkBaseMap
            market={market}
            marksMarket
            onPressPoint={base.changePin}
            pin={base.pin}
            radiusKm={area.radiusKm}
          />
          <Text style={styles.text}>Tap the map to move your work base pin.</Text>
        </>
      ) : null}
      <PastedPin base={base} disabled={!market} testID="service-area" />
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { ...obBox.edged, gap: spacing.md },
  heading: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  title: { ...obType.bodyStrong, color: obColors.ink, flexShrink: 1 },
  text: { ...obType.meta, color: obColors.inkBody },
});
