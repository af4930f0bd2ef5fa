import {
  getWalletTransactions,
  type WalletTransaction,
} from '@/services/payments/payments.service';
import { namedWallet } from '@/services/payments/wallet.cache';

/** What a programme has paid into the customer's wallet lately. The newest stand first, so no older one can move up. */
export async function programmeCredits(kind: 'referral' | 'suki'): Promise<WalletTransaction[]> {
  const { transactions } = await getWalletTransactions(1, { walletType: namedWallet() });
  return transactions.filter(
    (entry) =>
      entry.amount > 0 &&
      (entry.kind === kind || entry.description?.trim().toLowerCase().startsWith(kind)),
  );
}
