/** The fields of a price line. Each screen has its own words for them. */
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import { LINE_LENGTHS, type LineType, type TypedLine } from '@/areas/leads/price-line';
import { CheckChip } from '@/components/CheckChip';
import { ColumnInput } from '@/components/ColumnInput';
import type { InputProps } from '@/components/Input';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { platformConfig } from '@/services/config/platform-config';

type LineFieldsProps = {
  line: TypedLine;
  onChange: (changes: Partial<TypedLine>) => void;
  disabled?: boolean;
};

const NUMBERS = [
  { name: 'quantity', width: 60, keyboardType: 'numeric' },
  { name: 'unit', width: 78, maxLength: LINE_LENGTHS.unit },
  { name: 'unitPrice', width: 120, keyboardType: 'numeric' },
] as const;

type Words = Pick<InputProps, 'accessibilityLabel' | 'label' | 'placeholder' | 'maxLength'>;
type LineNumbersProps = LineFieldsProps & Record<'quantity' | 'unit' | 'unitPrice', Words>;

/** How many, of what unit, and the price for one. Without a label, the price has the peso sign before it. */
export function LineNumbers({ line, onChange, disabled = false, ...words }: LineNumbersProps) {
  const { fontScale } = useWindowDimensions();
  return (
    <View style={styles.row}>
      {NUMBERS.map(({ name, width, ...field }) => (
        <View key={name} style={[styles.part, { flexBasis: width * fontScale }]}>
          {name === 'unitPrice' && !words.unitPrice.label ? (
            <Text aria-hidden style={styles.symbol}>
              {platformConfig.currencySymbol}
            </Text>
          ) : null}
          <View style={styles.field}>
            <ColumnInput
              editable={!disabled}
              onChangeText={(text) => onChange({ [name]: text })}
              value={line[name]}
              {...field}
              {...words[name]}
            />
          </View>
        </View>
      ))}
    </View>
  );
}

/** The width of "Equipment" with its check. */
const LONGEST_TYPE = 110;

type LineTypesProps = LineFieldsProps & {
  label: string;
  types: readonly { value: LineType; label: string }[];
};

/** What the money is for. */
export function LineTypes({ line, onChange, disabled, label, types }: LineTypesProps) {
  const { fontScale } = useWindowDimensions();
  return (
    <View accessibilityLabel={label} accessibilityRole="radiogroup" style={styles.row}>
      {types.map((type) => (
        <CheckChip
          key={type.value}
          disabled={disabled}
          isChosen={line.itemType === type.value}
          label={type.label}
          onPress={() => onChange({ itemType: type.value })}
          paddingHorizontal={spacing.md}
          role="radio"
          style={[styles.type, { minWidth: LONGEST_TYPE * fontScale }]}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  // Side by side as long as the words have room.
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  part: { alignItems: 'flex-end', flexDirection: 'row', flexGrow: 1, gap: spacing.xs },
  field: { flex: 1 },
  symbol: { ...obType.bodyStrong, alignSelf: 'center', color: obColors.ink },
  // Two by two, as long as the words have room.
  type: { flexBasis: '40%', flexGrow: 1 },
});
