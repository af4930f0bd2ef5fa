/** What the entries of a Service Provider's wallet are called. */
import { payoutMethodLabel } from '@/areas/earnings/payout-methods';
import { type WalletEntryKind, walletRowText } from '@/areas/payments/wallet-history';
import {
  ArrowUpRight,
  Briefcase,
  CalendarX,
  Coins,
  HandCoins,
  type IconComponent,
  Receipt,
  Undo2,
} from '@/components/icons';
import type { WalletTransaction } from '@/services/payments/payments.service';
import type { DateInput } from '@/utils/manila-clock';

const kind = (label: string, icon: IconComponent): WalletEntryKind => ({ label, icon });

function providerEntryKind(entry: WalletTransaction): WalletEntryKind {
  const words = entry.description?.trim().toLowerCase() ?? '';
  const isMoneyIn = entry.amount >= 0;
  switch (entry.type) {
    case 'escrow_release':
      if (words.startsWith('cancellation')) return kind('Cancellation pay', CalendarX);
      return kind(words.includes('refund') ? 'Job payment after refund' : 'Job payment', Briefcase);
    case 'withdrawal':
    case 'payout': {
      if (isMoneyIn) return kind('Withdrawal returned', Undo2);
      const method = /via\s+([a-z_]+)/.exec(words)?.[1];
      return kind(
        method ? `Withdrawal to ${payoutMethodLabel(method)}` : 'Withdrawal',
        ArrowUpRight,
      );
    }
    case 'payment':
      if (words.startsWith('tip')) return kind('Tip', HandCoins);
      if (words.startsWith('referral')) return kind('Referral bonus', Coins);
      return isMoneyIn ? kind('Credit', Coins) : kind('Payment', Receipt);
    case 'service_fee':
      if (words.startsWith('payment processing fee'))
        return kind(`Payment processing fee${words.endsWith('tip') ? ' (tip)' : ''}`, Receipt);
      return kind(isMoneyIn ? 'Credit' : 'Fee', Receipt);
    case 'payout_fee':
      return kind('Transfer fee', ArrowUpRight);
    case 'refund':
      return kind(isMoneyIn ? 'Refund' : 'Refund to customer', Undo2);
    case 'adjustment':
      return kind(isMoneyIn ? 'Credit' : 'Adjustment', Coins);
    default:
      return kind(isMoneyIn ? 'Credit' : 'Wallet entry', Receipt);
  }
}

export const providerRowText = (entry: WalletTransaction, now?: DateInput) =>
  walletRowText(entry, now, providerEntryKind);
