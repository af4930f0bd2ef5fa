import { StyleSheet, Text, View } from 'react-native';

import { PageWords } from '@/areas/earnings/accounts/PageWords';
import { PayoutPage } from '@/areas/earnings/PayoutPage';
import { CODE_LENGTH, usePayoutCode } from '@/areas/earnings/accounts/usePayoutCode';
import type { ChangeStep, PendingChange } from '@/areas/earnings/accounts/change-steps';
import { payoutSafetyWords as words } from '@/areas/earnings/payout-safety-words';
import { Button } from '@/components/Button';
import { FormError } from '@/components/FormError';
import { OTPInput } from '@/components/OTPInput';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { Routes } from '@/constants/routes';

type PayoutCodeStepProps = {
  change: PendingChange;
  onChange: (change: PendingChange) => void;
  onDone: (next: ChangeStep) => void;
};

/** Asks for the code that proves that the owner of the account wants to be paid there. */
export function PayoutCodeStep({ change, onChange, onDone }: PayoutCodeStepProps) {
  const entry = usePayoutCode({ change, onChange, onDone });
  const { sentTo, deliveryFailed } = change;
  return (
    <PayoutPage
      action={
        <Button
          appearance="original-blue"
          busyTitle="Checking…"
          disabled={!entry.canConfirm}
          loading={entry.isChecking}
          onPress={entry.confirm}
          size="lg"
          title={words.confirmCode}
        />
      }
      fallback={Routes.PROVIDER.PAYOUT_SETTINGS}
      title={words.addTitle}
    >
      <PageWords
        body={deliveryFailed ? words.codeNotSentBody : words.codeWhy}
        testID="payout-add-code"
        title={deliveryFailed ? words.codeNotSent(sentTo) : words.codeSentTo(sentTo)}
      />
      <OTPInput
        error={entry.error !== ''}
        length={CODE_LENGTH}
        onChange={entry.type}
        value={entry.code}
      />
      <FormError appearance="original-blue" text={entry.error} />
      <View style={styles.ways}>
        {entry.wait ? <Text style={styles.wait}>{words.resendIn(entry.wait)}</Text> : null}
        {entry.wait === 0 ? (
          <Button
            appearance="original-blue"
            disabled={entry.isBusy}
            onPress={entry.sendAgain}
            size="sm"
            title={words.resendNow}
            variant="ghost"
          />
        ) : null}
        {entry.otherContacts.map(({ channel, label }) => (
          <Button
            key={`${channel} ${label}`}
            accessibilityHint={label}
            appearance="original-blue"
            disabled={entry.isBusy}
            onPress={() => entry.sendTo(channel)}
            size="sm"
            title={words.sendInstead(channel)}
            variant="ghost"
          />
        ))}
      </View>
    </PayoutPage>
  );
}

const styles = StyleSheet.create({
  ways: { gap: spacing.xs },
  wait: {
    ...obType.meta,
    color: obColors.inkBody,
    paddingVertical: spacing.md,
    textAlign: 'center',
  },
});
