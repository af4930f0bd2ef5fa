/** What the Earnings tab works out of the service's answers. Amounts are whole centavos. */
import { lastManilaDays, monthDayLabel } from '@/areas/earnings/manila-days';
import { CHOOSE_AMOUNT, whyNoWithdrawal } from '@/areas/earnings/payout-money';
import type { WalletBalance } from '@/services/payments/payments.service';
import type { DailyEarnings } from '@/services/payments/payout.types';

export function withdrawalState(wallet: WalletBalance | undefined, minimum: number | null) {
  const reason = whyNoWithdrawal(wallet, minimum);
  return {
    /** Of the withdrawal under way: there is one at a time. */
    openAmount: Math.max(0, wallet?.pendingBalance ?? 0),
    canWithdraw: wallet !== undefined && reason === '',
    note: wallet && (reason || CHOOSE_AMOUNT),
  };
}

interface WeekTotals {
  gross: number;
  commission: number;
  net: number;
  compensation: number;
  jobs: number;
}

export function weekTotals(rows: readonly DailyEarnings[], now: number): WeekTotals {
  const days = lastManilaDays(7, now);
  const ofTheWeek = rows.filter(({ period }) => days.includes(period.slice(0, 10)));
  const sumOf = (amountOf: (row: DailyEarnings) => number) =>
    ofTheWeek.reduce((total, row) => total + amountOf(row), 0);
  return {
    gross: sumOf((row) => row.totalEarned),
    commission: sumOf((row) => row.totalCommission),
    net: sumOf((row) => row.netEarned),
    compensation: sumOf((row) => row.compensation),
    jobs: sumOf((row) => row.jobCount),
  };
}

/** "Dec 28 to Jan 3" */
export const formatWeekRange = (start: string, end: string): string =>
  `${monthDayLabel(start)} to ${monthDayLabel(end)}`;
