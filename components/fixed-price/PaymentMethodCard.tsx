import { Pressable, StyleSheet, Text, View } from 'react-native';

import { PaymentBrandLogo } from '@/components/PaymentBrandLogo';
import type { PaymentMethod } from '@/services/payments.service';
import { obColors, obRadius, obType } from '@/theme/original-blue';
import { borderRadius, borderWidth, layout, spacing } from '@/theme/tokens';
import { selectionKeyboard } from '@/utils/selection-keyboard';

type PaymentMethodCardProps = {
  method: PaymentMethod;
  label: string;
  line: string;
  isChosen: boolean;
  onChoose: () => void;
  testID?: string;
};

/** One way to pay. */
export function PaymentMethodCard({
  method,
  label,
  line,
  isChosen,
  onChoose,
  testID,
}: PaymentMethodCardProps) {
  return (
    <Pressable
      accessibilityLabel={`${label}, available`}
      accessibilityRole="radio"
      aria-checked={isChosen}
      aria-selected={isChosen}
      onPress={onChoose}
      style={({ pressed }) => [styles.card, isChosen && styles.chosen, pressed && styles.pressed]}
      testID={testID}
      {...selectionKeyboard(true, onChoose)}
    >
      <PaymentBrandLogo brand={method} size={32} />
      <View style={styles.words}>
        <Text style={styles.label}>{label}</Text>
        <Text style={styles.line}>{line}</Text>
      </View>
      <View aria-hidden style={[styles.circle, isChosen && styles.chosenCircle]}>
        {isChosen ? <View style={styles.dot} /> : null}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: {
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
  chosen: { backgroundColor: obColors.soft, borderColor: obColors.action },
  pressed: { opacity: 0.7 },
  words: { flex: 1 },
  label: { ...obType.bodyStrong, color: obColors.ink },
  line: { ...obType.meta, color: obColors.inkBody },
  circle: {
    alignItems: 'center',
    borderColor: obColors.inputEdge,
    borderRadius: borderRadius.full,
    borderWidth: borderWidth.thick,
    height: 22,
    justifyContent: 'center',
    width: 22,
  },
  chosenCircle: { borderColor: obColors.action },
  dot: { backgroundColor: obColors.action, borderRadius: borderRadius.full, height: 10, width: 10 },
});
