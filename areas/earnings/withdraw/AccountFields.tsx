import { StyleSheet, Text, View } from 'react-native';

import { BankLogoPickerRow } from '@/areas/earnings/BankLogoPickerRow';
import { payoutMethodOption } from '@/areas/earnings/payout-methods';
import type { DestinationForm } from '@/areas/earnings/withdraw/useDestination';
import { ColumnInput } from '@/components/ColumnInput';
import { RetryLine } from '@/components/RetryLine';
import { Skeleton } from '@/components/Skeleton';
import { obColors, obType } from '@/components/theme/original-blue';
import { layout, spacing } from '@/components/theme/tokens';

type AccountFieldsProps = { destination: DestinationForm; isOff: boolean };

/** The account that the chosen method sends to. */
export function AccountFields({ destination, isOff }: AccountFieldsProps) {
  const { typed, change, isBank } = destination;
  const option = payoutMethodOption(typed.method);
  if (!option) return null;
  return (
    <>
      <ColumnInput
        appearance="original-blue"
        editable={!isOff}
        error={destination.accountError}
        inputMode={option.keyboard === 'phone-pad' ? 'tel' : 'numeric'}
        keyboardType={option.keyboard}
        label={option.accountLabel}
        maxLength={option.maxLength}
        onBlur={destination.leaveAccount}
        onChangeText={(account) => change({ account })}
        placeholder={option.placeholder}
        testID="withdraw-account"
        value={typed.account}
      />
      {isBank ? <Banks destination={destination} isOff={isOff} /> : null}
      <ColumnInput
        appearance="original-blue"
        autoCapitalize="words"
        editable={!isOff}
        label="Account name"
        maxLength={120}
        onChangeText={(name) => change({ name })}
        placeholder="Maria Santos"
        testID="withdraw-account-name"
        value={typed.name}
      />
    </>
  );
}

function Banks({ destination, isOff }: AccountFieldsProps) {
  const { bankList, banks, bank, change } = destination;
  return (
    <View style={styles.banks}>
      <Text accessibilityRole="header" style={styles.heading}>
        Receiving bank
      </Text>
      {bankList.isLoading ? (
        <View accessibilityLabel="Loading banks" accessible aria-busy>
          <Skeleton height={layout.rowMinHeight} width="100%" />
        </View>
      ) : null}
      {bankList.isError && !bankList.data ? (
        <RetryLine
          appearance="original-blue"
          card="pale"
          isBusy={bankList.isFetching}
          onRetry={() => void bankList.refetch()}
          spoken="Retry loading the banks"
          text="Bank list unavailable"
          way="link"
        />
      ) : null}
      <View accessibilityLabel="Receiving bank" accessibilityRole="radiogroup" style={styles.banks}>
        {banks.map((option) => (
          <BankLogoPickerRow
            key={option.code}
            bank={option}
            disabled={isOff}
            onPress={() => change({ bankCode: option.code })}
            selected={option === bank}
          />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  banks: { gap: spacing.sm },
  heading: { ...obType.bodyStrong, color: obColors.ink },
});
