import type { Ref } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { REQUEST_BUDGET_UNSURE } from '@/areas/requests/request-copy';
import {
  budgetErrorOf,
  pesoDigits,
  type ChangeFields,
  type RequestFields,
} from '@/areas/requests/request-form/fields';
import { FormInput } from '@/areas/requests/request-form/FormInput';
import { usePriceGuide } from '@/areas/requests/request-form/job-type';
import { InlineError, Step } from '@/areas/requests/request-form/Step';
import { CheckRow } from '@/components/CheckRow';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { platformConfig } from '@/services/config/platform-config';

type BudgetStepProps = {
  ref: Ref<View>;
  fields: RequestFields;
  change: ChangeFields;
  subcategoryId: string | null;
};

export function BudgetStep({ ref, fields, change, subcategoryId }: BudgetStepProps) {
  const priceGuide = usePriceGuide(subcategoryId);
  const { budgetMin, budgetMax, budgetUnsure } = fields;
  const error = budgetErrorOf(fields);
  const toggleBudgetUnsure = () =>
    change(
      budgetUnsure ? { budgetUnsure: false } : { budgetUnsure: true, budgetMin: '', budgetMax: '' },
    );
  const amount = { isOff: budgetUnsure, isWrong: error !== null };
  return (
    <Step id="budget" ref={ref} tag="optional">
      <View style={styles.amounts}>
        <Amount
          {...amount}
          label="Minimum budget in pesos"
          onChange={(text) => change({ budgetMin: text })}
          placeholder="Lowest"
          value={budgetMin}
        />
        <Text style={styles.to}>to</Text>
        <Amount
          {...amount}
          label="Maximum budget in pesos"
          onChange={(text) => change({ budgetMax: text })}
          placeholder="Highest"
          value={budgetMax}
        />
      </View>
      <CheckRow
        isChecked={budgetUnsure}
        onToggle={toggleBudgetUnsure}
        text={REQUEST_BUDGET_UNSURE}
      />
      {priceGuide ? <Text style={styles.guide}>{priceGuide}</Text> : null}
      {error ? <InlineError message={error} /> : null}
    </Step>
  );
}

type AmountProps = {
  label: string;
  placeholder: string;
  value: string;
  isOff: boolean;
  isWrong: boolean;
  onChange: (digits: string) => void;
};

function Amount({ label, placeholder, value, isOff, isWrong, onChange }: AmountProps) {
  return (
    <View style={styles.amount}>
      <Text aria-hidden style={styles.currency}>
        {platformConfig.currencySymbol}
      </Text>
      <FormInput
        accessibilityLabel={label}
        aria-disabled={isOff}
        edge={isWrong ? 'error' : 'filled'}
        editable={!isOff}
        inputMode="numeric"
        onChangeText={(text) => onChange(pesoDigits(text, value))}
        placeholder={placeholder}
        style={styles.input}
        value={value}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  amounts: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  amount: { alignItems: 'center', flex: 1, flexDirection: 'row', gap: 6 },
  currency: { ...obType.bodyStrong, color: obColors.inkBody },
  // Without it a browser's field keeps its own width and pushes the row apart.
  input: { flex: 1, minWidth: 0 },
  to: { ...obType.body, color: obColors.inkBody },
  guide: { ...obType.metaStrong, color: obColors.sageInk },
});
