import { StyleSheet, Text, View } from 'react-native';

import { tooLittle } from '@/areas/leads/quote-builder/line-items';
import { Section } from '@/areas/leads/quote-builder/parts';
import type { QuoteForm } from '@/areas/leads/quote-builder/useQuoteForm';
import { Button } from '@/components/Button';
import { CheckRow } from '@/components/CheckRow';
import { ColumnInput } from '@/components/ColumnInput';
import { TextLink } from '@/components/TextLink';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { platformConfig } from '@/services/config/platform-config';
import { formatPHP, pesosToCentavos } from '@/utils/money';

type PriceSectionProps = { form: QuoteForm; onUseBudget: () => void };

/** One of three prices: the customer's budget, a total, or the sum of lines. */
export function PriceSection({ form, onUseBudget }: PriceSectionProps) {
  const { fields, change, budget, minimum } = form;
  const { price, isItemized } = fields;
  const acceptsBudget = fields.acceptsBudget && budget !== null;
  const isTooLow = price.trim() !== '' && (pesosToCentavos(price) ?? 0) < minimum;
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
      <CheckRow
        isChecked={isItemized}
        onToggle={() => change({ isItemized: !isItemized, acceptsBudget: false })}
        text="Add an itemized breakdown"
      />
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
});
