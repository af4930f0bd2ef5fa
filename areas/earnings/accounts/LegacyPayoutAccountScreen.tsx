import { StyleSheet, Text, View } from 'react-native';

import { AccountNameField, AccountNumberField, BankField } from '@/areas/earnings/AccountFields';
import { AccountFailedPage, LoadingPage, PayoutPage } from '@/areas/earnings/PayoutPage';
import { usePayoutPreference } from '@/areas/earnings/accounts/usePayoutPreference';
import { PayoutMethodList } from '@/areas/earnings/PayoutMethodList';
import { Button } from '@/components/Button';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';

const PAGE = { fallback: Routes.PROVIDER_TABS.EARNINGS, title: 'Payout account' };

/** Keeps the account that the form of a withdrawal begins with. */
export function LegacyPayoutAccountScreen() {
  const { preference, form, save, isSaving, canSave } = usePayoutPreference();
  if (preference.isPending) return <LoadingPage {...PAGE} spoken="Loading payout account" />;
  if (preference.data === undefined)
    return <AccountFailedPage {...PAGE} onRetry={() => void preference.refetch()} />;
  return (
    <PayoutPage
      {...PAGE}
      action={
        <Button
          appearance="original-blue"
          busyTitle="Saving…"
          disabled={!canSave}
          loading={isSaving}
          onPress={save}
          size="lg"
          title="Save"
        />
      }
    >
      <View style={styles.methods}>
        <Text accessibilityRole="header" style={styles.heading}>
          Send withdrawals to
        </Text>
        <PayoutMethodList
          onChange={form.choose}
          testIDPrefix="payout-account-method"
          value={form.typed.method}
        />
      </View>
      <AccountNumberField form={form} testID="payout-account-number" />
      <BankField form={form} label="Receiving bank" testID="payout-bank-missing" />
      <AccountNameField form={form} label="Account name" testID="payout-account-name" />
    </PayoutPage>
  );
}

const styles = StyleSheet.create({
  methods: { gap: spacing.sm },
  heading: { ...obType.title, color: obColors.ink },
});
