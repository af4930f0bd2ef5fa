import { StyleSheet, Text, View } from 'react-native';

import { EMPTY_LINE, EXTRA_CHARGE_ITEM_TYPES } from '@/areas/jobs/extra-charge/charge-form';
import { LineNumbers, LineTypes } from '@/areas/leads/LineFields';
import {
  LINE_LENGTHS,
  lineOf,
  lineWords,
  priceProblem,
  type TypedLine,
} from '@/areas/leads/price-line';
import { Button } from '@/components/Button';
import { ColumnInput } from '@/components/ColumnInput';
import { FieldError } from '@/components/FieldError';
import { RemoveButton } from '@/components/RemoveButton';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { NewQuoteLineItem } from '@/services/quotes/quote.types';
import { formatPHP, lineTotalCentavos } from '@/utils/money';

type ChargeLinesProps = {
  lines: readonly NewQuoteLineItem[];
  onChange: (lines: readonly NewQuoteLineItem[]) => void;
  /** The line that is being written. */
  draft: TypedLine;
  onDraft: (changes: Partial<TypedLine>) => void;
  disabled: boolean;
};

const typeLabel = (type: unknown): string =>
  EXTRA_CHARGE_ITEM_TYPES.find(({ value }) => value === type)?.label ?? '';

/** The lines of an extra charge, and the one that is being written. */
export function ChargeLines({ lines, onChange, draft, onDraft, disabled }: ChargeLinesProps) {
  return (
    <View style={styles.section}>
      {lines.map((line, index) => (
        <View key={index} style={styles.line}>
          <View style={styles.words}>
            <Text style={styles.strong}>{line.description}</Text>
            <Text style={styles.detail}>{`${lineWords(line)} · ${typeLabel(line.itemType)}`}</Text>
          </View>
          <Text style={styles.strong}>
            {formatPHP(lineTotalCentavos(line.quantity, line.unitPrice))}
          </Text>
          <View style={styles.remove}>
            <RemoveButton
              disabled={disabled}
              label={`Remove ${line.description}`}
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
  const line = lineOf(draft);
  const fields = { line: draft, onChange: onDraft, disabled };
  return (
    <View style={styles.draft}>
      <ColumnInput
        editable={!disabled}
        label="Item description"
        maxLength={LINE_LENGTHS.description}
        onChangeText={(description) => onDraft({ description })}
        value={draft.description}
      />
      <LineNumbers
        {...fields}
        quantity={{ accessibilityLabel: 'Quantity', label: 'Qty' }}
        unit={{ label: 'Unit' }}
        unitPrice={{ accessibilityLabel: 'Price for one', label: 'Price (₱)' }}
      />
      <FieldError appearance="original-blue" text={priceProblem(draft.unitPrice)} />
      <LineTypes {...fields} label="Item type" types={EXTRA_CHARGE_ITEM_TYPES} />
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
  draft: { ...obBox.edged, gap: spacing.md },
});
