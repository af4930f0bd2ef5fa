import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';

import { useOneAtATime } from '@/hooks/useOneAtATime';
import { providerWalletQuery, refreshAfterWithdrawal } from '@/services/payments/earnings.cache';
import { getWalletBalance, type WalletBalance } from '@/services/payments/payments.service';
import { showToast } from '@/services/toast.service';

export type WalletPress<Found> = {
  send: () => Promise<Found>;
  /** What the service holds of it, or nothing. */
  find: () => Promise<Found | null | false>;
  onDone: (result: Found) => void;
  /** The service holds nothing of it. The balance is as it was read just now. */
  onFailed: (error: unknown, wallet: WalletBalance) => void;
};

/**
 * A press that takes money out of the Service Provider's wallet, or brings it back. After a failure the balance is read
 * before a word is said, and nothing more can be sent until that was possible.
 */
export function useWalletPress() {
  const queryClient = useQueryClient();
  const { isBusy, run } = useOneAtATime();
  const [settleAgain, setSettleAgain] = useState<(() => Promise<void>) | null>(null);

  async function settle<Found>(press: WalletPress<Found>, error: unknown): Promise<void> {
    const books = await Promise.all([getWalletBalance('provider'), press.find()]).catch(() => null);
    setSettleAgain(books ? null : () => () => settle(press, error));
    if (!books)
      return showToast("We couldn't check your withdrawal. Load your balance to see it.", 'error');
    const [wallet, found] = books;
    queryClient.setQueryData(providerWalletQuery.queryKey, wallet);
    void refreshAfterWithdrawal(queryClient);
    if (found) press.onDone(found);
    else press.onFailed(error, wallet);
  }

  return {
    isBusy,
    /** Reads the balance, where nobody knows yet what became of a press. */
    settle: settleAgain && (() => void run(settleAgain)),
    press: <Found>(press: WalletPress<Found>) =>
      run(async () => {
        try {
          const result = await press.send();
          void refreshAfterWithdrawal(queryClient);
          press.onDone(result);
        } catch (error) {
          await settle(press, error);
        }
      }),
  };
}
