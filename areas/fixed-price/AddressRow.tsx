import { useRouter } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { EXACT_ADDRESS_NEEDED } from '@/areas/fixed-price/draft';
import { FieldError } from '@/components/FieldError';
import { ChevronRight, MapPin } from '@/components/icons';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, layout, spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';
import { jobPlaceOf } from '@/services/places/job-place';
import type { RequestDraft } from '@/services/requests/request-draft';
import { addressLine } from '@/utils/address-line';

/** Where the job is done; opens the address picker, which writes into the draft. */
export function AddressRow({ draft }: { draft: RequestDraft }) {
  const router = useRouter();
  const { address, barangay, city } = draft;
  const words = address ? addressLine(address, barangay, city) : null;
  return (
    <View style={styles.group}>
      <Text accessibilityRole="header" style={styles.title}>
        Service address
      </Text>
      <Pressable
        accessibilityHint="Opens address search and the exact map pin"
        accessibilityLabel={
          address ? `Change service address, currently ${address}` : 'Select service address'
        }
        accessibilityRole="button"
        onPress={() => router.push(Routes.CUSTOMER.ADDRESS_PICKER)}
        style={({ pressed }) => [styles.row, pressed && styles.pressed]}
      >
        <MapPin color={obColors.action} size={20} />
        <Text style={[styles.text, !words && styles.placeholder]}>
          {words ?? 'Tap to select your address'}
        </Text>
        <ChevronRight color={obColors.inkMuted} size={20} />
      </Pressable>
      {/* As where a saved address has no pin: nothing else says why the button below is grey. */}
      <FieldError
        appearance="original-blue"
        text={address && !jobPlaceOf(draft) ? EXACT_ADDRESS_NEEDED : null}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  group: { gap: spacing.sm },
  title: { ...obType.title, color: obColors.ink },
  row: {
    alignItems: 'center',
    backgroundColor: obColors.surface,
    borderColor: obColors.inputEdge,
    borderRadius: obRadius.button,
    borderWidth: borderWidth.thin,
    flexDirection: 'row',
    gap: spacing.md,
    minHeight: layout.rowMinHeight,
    padding: spacing.md,
  },
  pressed: { opacity: 0.7 },
  text: { ...obType.body, color: obColors.ink, flex: 1 },
  placeholder: { color: obColors.inkMuted },
});
