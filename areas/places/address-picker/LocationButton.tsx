import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';

import type { AddressPicker } from '@/areas/places/address-picker/useAddressPicker';
import { EXACT_ENOUGH, locationErrorLine } from '@/areas/places/useLocation';
import { MapPin } from '@/components/icons';
import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

function accuracyLine(accuracy: number): string {
  const metres = Math.max(1, Math.round(accuracy));
  const line = `Accurate to about ${metres} m.`;
  return metres <= EXACT_ENOUGH ? line : `${line} Check the pin is on the right place.`;
}

/** Takes the device's position as the pin, and says how far it can be trusted. */
export function LocationButton({ picker }: { picker: AddressPicker }) {
  const { visit, location, areasRead } = picker;
  const { isLoading, lastError } = location;
  if (!location.isAvailable) return null;
  const isOff = isLoading || areasRead.isError;

  return (
    <View style={styles.block}>
      <Pressable
        onPress={() => void picker.locate()}
        disabled={isOff}
        accessibilityRole="button"
        accessibilityLabel="Use this device location"
        aria-busy={isLoading}
        aria-disabled={isOff}
        style={({ pressed }) => [styles.button, isOff && styles.off, pressed && styles.pressed]}
      >
        {isLoading ? (
          <ActivityIndicator size="small" color={obColors.action} />
        ) : (
          <MapPin size={20} color={obColors.action} />
        )}
        <Text style={styles.title}>
          {isLoading ? 'Getting location...' : 'Use my current location'}
        </Text>
      </Pressable>
      {!isLoading && lastError ? (
        <Text
          testID="address-picker-location-error"
          accessibilityLiveRegion="polite"
          style={[styles.line, styles.error]}
        >
          {locationErrorLine(lastError)}
        </Text>
      ) : null}
      {!isLoading && !lastError && visit.accuracy !== null && visit.pin ? (
        <Text testID="address-picker-accuracy" accessibilityLiveRegion="polite" style={styles.line}>
          {accuracyLine(visit.accuracy)}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: spacing.xs },
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: spacing.sm,
    minHeight: obSize.target,
    maxWidth: '100%',
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
    borderRadius: obRadius.button,
    backgroundColor: obColors.soft,
  },
  off: { opacity: 0.6 },
  pressed: { opacity: 0.7 },
  title: { ...obType.label, color: obColors.action, flexShrink: 1 },
  line: { ...obType.meta, color: obColors.inkBody },
  error: { color: obColors.danger },
});
