import { StyleSheet, Text, View } from 'react-native';

import { areaPlace, onOneLine, withKm } from '@/areas/provider-tools/service-area/area-words';
import { MapPin } from '@/components/icons';
import { ListRow } from '@/components/ListRow';
import { obColors, obType } from '@/components/theme/original-blue';
import type { ProviderServiceAreaState } from '@/services/places/service-areas.service';

/** The area that is in force. */
export function CurrentArea({ own }: { own: ProviderServiceAreaState }) {
  const { currentArea, currentRadiusKm } = own;
  return (
    <View>
      <Text accessibilityRole="header" style={styles.heading}>
        Current area
      </Text>
      <ListRow
        appearance="original-blue"
        icon={MapPin}
        separator={false}
        subtitle={onOneLine(currentArea && areaPlace(currentArea), withKm(currentRadiusKm))}
        title={currentArea?.name ?? 'No area yet'}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  heading: { ...obType.title, color: obColors.ink },
});
