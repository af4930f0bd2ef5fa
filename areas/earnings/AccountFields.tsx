/** The fields of a payout account, for every form that asks for one. */
import { StyleSheet, Text, View } from 'react-native';

import { BankLogoPickerRow } from '@/areas/earnings/BankLogoPickerRow';
import { payoutMethodOption } from '@/areas/earnings/payout-methods';
import type { TypedAccount } from '@/areas/earnings/typed-account';
import type { BankChoice } from '@/areas/earnings/useBankChoice';
import { ColumnInput } from '@/components/ColumnInput';
import { FieldError } from '@/components/FieldError';
import { LoadingBlock } from '@/components/LoadingBlock';
import { RetryCard } from '@/components/RetryLine';
import { Revealed } from '@/components/RevealingScrollView';
import { Skeleton } from '@/components/Skeleton';
import { obColors, obType } from '@/components/theme/original-blue';
import { layout, spacing } from '@/components/theme/tokens';
import type { PayoutMethod } from '@/services/payments/payout.types';

type AccountField = 'account' | 'bank' | 'name';

export interface AccountForm extends BankChoice {
  typed: TypedAccount<PayoutMethod | null>;
  change: (changes: Partial<Omit<TypedAccount, 'method'>>) => void;
  leaveField: (field: AccountField) => void;
  /** What is wrong, as far as it is said. */
  shown: Partial<Record<AccountField, string>>;
  /** Calls a field into view each time it grows. */
  callTo: (field: AccountField) => number;
  /** Nothing can be changed. */
  isOff?: boolean;
}

type FieldProps = { form: AccountForm; testID: string };

export function AccountNumberField({ form, testID }: FieldProps) {
  const option = payoutMethodOption(form.typed.method);
  return (
    <Revealed call={form.callTo('account')}>
      <ColumnInput
        editable={!form.isOff}
        error={form.shown.account}
        inputMode={option?.keyboard === 'phone-pad' ? 'tel' : 'numeric'}
        keyboardType={option?.keyboard}
        label={option?.accountLabel}
        onBlur={() => form.leaveField('account')}
        onChangeText={(account) => form.change({ account })}
        placeholder={option?.placeholder}
        testID={testID}
        value={form.typed.account}
      />
    </Revealed>
  );
}

export function AccountNameField({ form, label, testID }: FieldProps & { label: string }) {
  return (
    <Revealed call={form.callTo('name')}>
      <ColumnInput
        autoCapitalize="words"
        editable={!form.isOff}
        error={form.shown.name}
        label={label}
        maxLength={120}
        onBlur={() => form.leaveField('name')}
        onChangeText={(name) => form.change({ name })}
        placeholder="Maria Santos"
        testID={testID}
        value={form.typed.name}
      />
    </Revealed>
  );
}

/** Nothing for an e-wallet. */
export function BankField({ form, label, testID }: FieldProps & { label: string }) {
  const { isBank, bankList, banks, bank } = form;
  if (!isBank) return null;
  return (
    <View style={styles.banks}>
      <Text accessibilityRole="header" style={styles.heading}>
        {label}
      </Text>
      {bankList.isLoading ? (
        <LoadingBlock name="Loading banks">
          <Skeleton height={layout.rowMinHeight} width="100%" />
        </LoadingBlock>
      ) : null}
      {bankList.isError && !bankList.data ? (
        <RetryCard
          isBusy={bankList.isFetching}
          onRetry={() => void bankList.refetch()}
          spoken="Retry loading the banks"
          text="Bank list unavailable"
        />
      ) : null}
      <View accessibilityLabel={label} accessibilityRole="radiogroup" style={styles.banks}>
        {banks.map((option) => (
          <BankLogoPickerRow
            key={option.code}
            bank={option}
            disabled={form.isOff}
            onPress={() => form.change({ bankCode: option.code })}
            selected={option === bank}
          />
        ))}
      </View>
      <Revealed call={form.callTo('bank')}>
        <FieldError appearance="original-blue" testID={testID} text={form.shown.bank} />
      </Revealed>
    </View>
  );
}

const styles = StyleSheet.create({
  banks: { gap: spacing.sm },
  heading: { ...obType.bodyStrong, color: obColors.ink },
});
