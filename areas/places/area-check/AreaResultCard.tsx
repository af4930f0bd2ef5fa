import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import {
  AREA_CHECK_ADDRESS_AT_SEND,
  AREA_CHECK_JUST_OUTSIDE,
  AREA_CHECK_JUST_OUTSIDE_LIST_CLOSED,
  areaCheckNeedsPinMessage,
  areaCheckOpenMessage,
} from '@/areas/places/area-check-words';
import { Button } from '@/components/Button';
import { CheckCircle2, MapPin } from '@/components/icons';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { WaitlistPlace } from '@/services/places/waitlist-flow.store';
import type { WaitlistRole } from '@/services/places/waitlist.service';

type AreaResultCardProps = {
  kind: 'open' | 'just-outside' | 'needs-pin';
  place: WaitlistPlace;
  role: WaitlistRole;
  servicePicked: boolean;
  openActionLabel: string;
  /** Reads the location. Null where it stands above the form. */
  locationButton: ReactNode;
  listOpen: boolean;
  isBusy: boolean;
  /** On with an open place, or to the waiting list. */
  onGoOn: () => void;
};

/** What the check found out, with the ways on from there. */
export function AreaResultCard(props: AreaResultCardProps) {
  const { kind, place, role, servicePicked, locationButton, listOpen, isBusy } = props;
  const city = place.cityMunicipality.trim();

  if (kind === 'open') {
    const name = city || place.areaName || 'this area';
    const isPinned = place.lat !== undefined && place.lng !== undefined;
    return (
      <ResultBox testID="area-check-open" isGood>
        <Text style={styles.text}>{areaCheckOpenMessage(name, role, servicePicked)}</Text>
        {role === 'customer' && !servicePicked && !isPinned ? (
          <Text style={styles.note}>{AREA_CHECK_ADDRESS_AT_SEND}</Text>
        ) : null}
        <Button appearance="original-blue" title={props.openActionLabel} onPress={props.onGoOn} />
      </ResultBox>
    );
  }

  const join = listOpen ? (
    <Button
      appearance="original-blue"
      title="Join the waiting list"
      variant={locationButton ? 'outline' : 'primary'}
      disabled={isBusy}
      onPress={props.onGoOn}
    />
  ) : null;

  if (kind === 'just-outside') {
    return (
      <ResultBox testID="area-check-just-outside">
        <Text style={styles.text}>
          {listOpen ? AREA_CHECK_JUST_OUTSIDE : AREA_CHECK_JUST_OUTSIDE_LIST_CLOSED}
        </Text>
        {join}
      </ResultBox>
    );
  }
  return (
    <ResultBox testID="area-check-needs-pin">
      <Text style={styles.text}>{areaCheckNeedsPinMessage(city, !locationButton, listOpen)}</Text>
      {locationButton}
      {join}
    </ResultBox>
  );
}

function ResultBox({
  testID,
  isGood = false,
  children,
}: {
  testID: string;
  isGood?: boolean;
  children: ReactNode;
}) {
  return (
    <View
      accessibilityLiveRegion="polite"
      style={[styles.box, isGood && styles.goodBox]}
      testID={testID}
    >
      {isGood ? (
        <CheckCircle2 color={obColors.successInk} size={28} />
      ) : (
        <MapPin color={obColors.action} size={28} />
      )}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { ...obBox.soft, gap: spacing.md },
  goodBox: { backgroundColor: obColors.success },
  text: { ...obType.body, color: obColors.ink },
  note: { ...obType.meta, color: obColors.inkBody },
});
