import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';

import {
  EMPTY_LINE,
  EXTRA_CHARGE_ITEM_TYPES,
  LINE_LENGTHS,
  type LineDraft,
  lineOf,
} from '@/areas/jobs/extra-charge/charge-form';
import { CheckChip } from '@/areas/leads/CheckChip';
import { RemoveButton } from '@/areas/leads/RemoveButton';
import { Button } from '@/components/Button';
import { ColumnInput } from '@/components/ColumnInput';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import type { NewQuoteLineItem } from '@/services/quotes/quote.types';
import { formatPHP, lineTotalCentavos } from '@/utils/money';

type ChargeLinesProps = {
  lines: readonly NewQuoteLineItem[];
  onChange: (lines: readonly NewQuoteLineItem[]) => void;
  /** The line that is being written. */
  draft: LineDraft;
  onDraft: (changes: Partial<LineDraft>) => void;
  disabled: boolean;
};

const typeLabel = (type: unknown): string =>
  EXTRA_CHARGE_ITEM_TYPES.find(({ value }) => value === type)?.label ?? '';

/** The lines of an extra charge, and the one that is being written. */
export function ChargeLines({ lines, onChange, draft, onDraft, disabled }: ChargeLinesProps) {
  return (
    <View style={styles.section}>
      {lines.map(({ description, quantity, unit, unitPrice, itemType }, index) => (
        <View key={index} style={styles.line}>
          <View style={styles.words}>
            <Text style={styles.strong}>{description}</Text>
            <Text style={styles.detail}>
              {`${quantity} ${unit} × ${formatPHP(unitPrice)} · ${typeLabel(itemType)}`}
            </Text>
          </View>
          <Text style={styles.strong}>{formatPHP(lineTotalCentavos(quantity, unitPrice))}</Text>
          <View style={styles.remove}>
            <RemoveButton
              disabled={disabled}
              label={`Remove ${description}`}
              onPress={() => onChange(lines.filter((_, place) => place !== index))}
            />
          </View>
        </View>
      ))}
      <NewLine
        disabled={disabled}
        draft={draft}
        onAdd={(line) => onChange([...lines, line])}
        onDraft={onDraft}
      />
    </View>
  );
}

type NewLineProps = Pick<ChargeLinesProps, 'draft' | 'onDraft' | 'disabled'> & {
  onAdd: (line: NewQuoteLineItem) => void;
};

function NewLine({ draft, onDraft, onAdd, disabled }: NewLineProps) {
  const { fontScale } = useWindowDimensions();
  const line = lineOf(draft);
  const numbers = [
    { name: 'quantity', label: 'Qty', spoken: 'Quantity', width: 64, isNumber: true },
    { name: 'unit', label: 'Unit', spoken: 'Unit', width: 84, isNumber: false },
    { name: 'unitPrice', label: 'Price (₱)', spoken: 'Price for one', width: 110, isNumber: true },
  ] as const;
  return (
    <View style={styles.draft}>
      <ColumnInput
        appearance="original-blue"
        editable={!disabled}
        label="Item description"
        maxLength={LINE_LENGTHS.description}
        onChangeText={(description) => onDraft({ description })}
        value={draft.description}
      />
      <View style={styles.numbers}>
        {numbers.map(({ name, label, spoken, width, isNumber }) => (
          <View key={name} style={[styles.number, { flexBasis: width * fontScale }]}>
            <ColumnInput
              accessibilityLabel={spoken}
              appearance="original-blue"
              editable={!disabled}
              keyboardType={isNumber ? 'numeric' : 'default'}
              label={label}
              maxLength={name === 'unit' ? LINE_LENGTHS.unit : undefined}
              onChangeText={(text) => onDraft({ [name]: text })}
              value={draft[name]}
            />
          </View>
        ))}
      </View>
      <View accessibilityLabel="Item type" accessibilityRole="radiogroup" style={styles.types}>
        {EXTRA_CHARGE_ITEM_TYPES.map(({ value, label }) => (
          <CheckChip
            key={value}
            disabled={disabled}
            isChosen={draft.itemType === value}
            label={label}
            onPress={() => onDraft({ itemType: value })}
            style={styles.type}
          />
        ))}
      </View>
      <Button
        appearance="original-blue"
        disabled={!line || disabled}
        onPress={() => {
          if (!line) return;
          onAdd(line);
          onDraft(EMPTY_LINE);
        }}
        size="sm"
        title="Add item"
        variant="secondary"
      />
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.md },
  line: { alignItems: 'flex-start', flexDirection: 'row', gap: spacing.sm },
  words: { flex: 1 },
  strong: { ...obType.bodyStrong, color: obColors.ink },
  detail: { ...obType.meta, color: obColors.inkBody },
  // The button's target is higher than the line, and centred on it.
  remove: { marginRight: spacing.md },
  draft: {
    borderColor: obColors.line,
    borderRadius: obRadius.card,
    borderWidth: borderWidth.thin,
    gap: spacing.md,
    padding: spacing.base,
  },
  // Side by side as long as the words have room.
  numbers: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  number: { flexGrow: 1, justifyContent: 'flex-end' },
  // Two by two.
  types: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  type: { flexBasis: '40%', flexGrow: 1 },
});
