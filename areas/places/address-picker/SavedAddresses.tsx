import { StyleSheet, Text, View } from 'react-native';

import type { AddressPicker } from '@/areas/places/address-picker/useAddressPicker';
import { Building2, House, type IconComponent, MapPin } from '@/components/icons';
import { ListRow } from '@/components/ListRow';
import { ObStatusTag } from '@/components/ObStatusTag';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { addressLine } from '@/utils/address-line';

const ICONS = new Map<string, IconComponent>([
  ['Home', House],
  ['Work', Building2],
]);

export function SavedAddresses({ picker }: { picker: AddressPicker }) {
  const { visit, saved } = picker;
  if (!saved.data?.length || visit.areaResults.length > 0) return null;
  return (
    <View>
      <Text accessibilityRole="header" style={styles.title}>
        Saved addresses
      </Text>
      {saved.data.map((address) => (
        <ListRow
          key={address.id}
          icon={ICONS.get(address.label) ?? MapPin}
          title={address.label}
          subtitle={addressLine(address.fullAddress, address.barangay, address.city)}
          right={address.isDefault ? <ObStatusTag label="Default" tone="soft" /> : undefined}
          accessibilityLabel={`Use saved address ${address.label}`}
          onPress={() => picker.chooseSaved(address)}
          showChevron={false}
          appearance="original-blue"
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  title: { ...obType.label, color: obColors.ink, marginBottom: spacing.xs },
});
