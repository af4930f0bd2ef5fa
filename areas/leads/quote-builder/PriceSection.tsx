import { Pressable, StyleSheet, Text, View } from 'react-native';

import { tooLittle } from '@/areas/leads/quote-builder/line-items';
import { Section } from '@/areas/leads/quote-builder/parts';
import type { QuoteForm } from '@/areas/leads/quote-builder/useQuoteForm';
import { Button } from '@/components/Button';
import { CheckSquare } from '@/components/CheckSquare';
import { ColumnInput } from '@/components/ColumnInput';
import { TextLink } from '@/components/TextLink';
import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { platformConfig } from '@/services/config/platform-config';
import { formatPHP, pesosToCentavos } from '@/utils/money';
import { selectionKeyboard } from '@/utils/selection-keyboard';

type PriceSectionProps = { form: QuoteForm; onUseBudget: () => void };

/** One of three prices: the customer's budget, a total, or the sum of lines. */
export function PriceSection({ form, onUseBudget }: PriceSectionProps) {
  const { fields, change, budget, minimum } = form;
  const { price, isItemized } = fields;
  const acceptsBudget = fields.acceptsBudget && budget !== null;
  const isTooLow = price.trim() !== '' && (pesosToCentavos(price) ?? 0) < minimum;
  const toggleLines = () => change({ isItemized: !isItemized, acceptsBudget: false });
  return (
    <Section title="Your price">
      {budget !== null && acceptsBudget ? (
        <View style={styles.accepted}>
          <Text style={styles.text}>
            You are accepting the customer&apos;s budget of {formatPHP(budget)}.
          </Text>
          <TextLink
            appearance="original-blue"
            onPress={() => change({ acceptsBudget: false })}
            style={styles.link}
            text="Enter my own price"
          />
        </View>
      ) : null}
      {budget !== null && !acceptsBudget && !isItemized ? (
        <Button
          accessibilityLabel="Use the customer's budget"
          appearance="original-blue"
          onPress={() => {
            change({ acceptsBudget: true });
            onUseBudget();
          }}
          title={`Use the customer's budget (${formatPHP(budget)})`}
          variant="outline"
        />
      ) : null}
      {acceptsBudget || isItemized ? null : (
        <ColumnInput
          accessibilityLabel="Total price in pesos"
          error={isTooLow ? tooLittle(minimum) : undefined}
          keyboardType="numeric"
          label={`Total price (${platformConfig.currencySymbol})`}
          onChangeText={(text) => change({ price: text })}
          placeholder="Example: 1500"
          value={price}
        />
      )}
      <Pressable
        accessibilityLabel="Add an itemized breakdown"
        accessibilityRole="checkbox"
        aria-checked={isItemized}
        onPress={toggleLines}
        style={({ pressed }) => [styles.toggle, pressed && styles.pressed]}
        {...selectionKeyboard(true, toggleLines)}
      >
        <CheckSquare isChecked={isItemized} />
        <Text style={styles.text}>Add an itemized breakdown</Text>
      </Pressable>
    </Section>
  );
}

const styles = StyleSheet.create({
  accepted: {
    backgroundColor: obColors.soft,
    borderRadius: obRadius.field,
    gap: spacing.sm,
    padding: spacing.md,
  },
  text: { ...obType.body, color: obColors.ink, flexShrink: 1 },
  link: { alignSelf: 'flex-start' },
  toggle: {
    alignItems: 'center',
    flexDirection: 'row',
    gap: spacing.md,
    minHeight: obSize.target,
  },
  pressed: { opacity: 0.7 },
});
