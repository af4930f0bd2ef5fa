import { payoutSafetyWords as words } from '@/areas/earnings/payout-safety-words';
import { usePayouts } from '@/areas/earnings/useProviderEarnings';
import { cancelWithdrawal, isCancelled } from '@/areas/earnings/withdraw/send-withdrawal';
import type { Withdrawing } from '@/areas/earnings/withdraw/useWithdrawal';
import { TextLink } from '@/components/TextLink';
import { showAlert } from '@/platform/alerts';
import { getErrorMessage } from '@/services/http/error-message';
import { showToast } from '@/services/toast.service';

/** Only what nobody has approved yet can be taken back. */
const CANCELLABLE: readonly string[] = ['pending', 'aml_review_pending'];

/** Takes back the withdrawal that is under way, as long as that is possible. */
export function CancelWithdrawal({ withdrawal: { walletPress } }: { withdrawal: Withdrawing }) {
  const latest = usePayouts().data?.pages[0]?.items;
  const payout = latest?.find(({ status }) => CANCELLABLE.includes(status));
  if (!payout) return null;

  const cancel = () =>
    void walletPress.press({
      send: () => cancelWithdrawal(payout.id),
      find: () => isCancelled(payout.id),
      onDone: () =>
        showToast('Withdrawal cancelled. The money is back in your balance.', 'success'),
      onFailed: (error) =>
        showToast(getErrorMessage(error, "Couldn't cancel. Try again."), 'error'),
    });
  const ask = () =>
    showAlert(words.cancelWithdrawalTitle, words.cancelWithdrawalBody, [
      { text: 'Keep it', style: 'cancel' },
      { text: words.cancelWithdrawal, style: 'destructive', onPress: cancel },
    ]);
  return (
    <TextLink
      appearance="original-blue"
      disabled={walletPress.isBusy}
      onPress={ask}
      text={words.cancelWithdrawal}
    />
  );
}
