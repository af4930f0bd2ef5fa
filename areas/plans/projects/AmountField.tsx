import { StyleSheet, Text, View } from 'react-native';

import { AMOUNT_RANGE, readAdvisoryAmount } from '@/areas/plans/projects/entries';
import { ColumnInput } from '@/components/ColumnInput';
import { FieldError } from '@/components/FieldError';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { platformConfig } from '@/services/config/platform-config';

type AmountFieldProps = {
  label: string;
  /** What a screen reader calls the field. */
  spoken: string;
  hint: string;
  /** "an amount" */
  what: string;
  value: string;
  onChangeText: (text: string) => void;
  editable: boolean;
};

/** A planning figure in pesos. */
export function AmountField({ label, spoken, hint, what, value, ...field }: AmountFieldProps) {
  const isWrong = readAdvisoryAmount(value) === 'unusable';
  return (
    <View style={styles.field}>
      <Text maxFontSizeMultiplier={2} style={styles.label}>
        {label}
      </Text>
      <View style={styles.row}>
        <Text aria-hidden maxFontSizeMultiplier={2} style={styles.symbol}>
          {platformConfig.currencySymbol}
        </Text>
        <View style={styles.filling}>
          <ColumnInput
            accessibilityHint={hint}
            accessibilityLabel={spoken}
            aria-invalid={isWrong}
            keyboardType="numeric"
            placeholder="0.00"
            style={isWrong && styles.wrong}
            value={value}
            {...field}
          />
        </View>
      </View>
      {isWrong ? (
        <FieldError appearance="original-blue" text={`Enter ${what} ${AMOUNT_RANGE}`} />
      ) : (
        <Text maxFontSizeMultiplier={2} style={styles.hint}>
          {hint}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: spacing.xs },
  label: { ...obType.bodyStrong, color: obColors.ink },
  row: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  symbol: { ...obType.bodyStrong, color: obColors.inkBody },
  filling: { flex: 1 },
  wrong: { borderColor: obColors.danger },
  hint: { ...obType.meta, color: obColors.inkBody },
});
