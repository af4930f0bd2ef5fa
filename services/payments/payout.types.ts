/** What a Service Provider earned, and how the money reaches them. Amounts are whole centavos. */
import { z } from 'zod';

import {
  flag,
  givenText,
  givenWord,
  id,
  lazy,
  number,
  record,
  text,
  texts,
  word,
  type RecordOf,
} from '@/utils/record-fields';

/** E-wallets, and the two ways to a bank account; always shown in this order. */
export const PAYOUT_METHOD_IDS = ['gcash', 'maya', 'bank_instapay', 'bank_pesonet'] as const;
export type PayoutMethod = (typeof PAYOUT_METHOD_IDS)[number];

/** What isn't a number adds nothing. */
export const sum = lazy(() => number().transform((value) => value ?? 0));

export const earningsSummaryRecord = lazy(() =>
  record({
    /** Of finished jobs, not yet in the wallet. */
    pendingEscrow: sum(),
    /** Jobs that Support looks at before they are paid. */
    pendingEscrowReviewCount: sum(),
    earnedThisMonth: sum(),
  }),
);
export type EarningsSummary = RecordOf<typeof earningsSummaryRecord>;

export const dailyEarningsRecord = lazy(() =>
  record({
    /** Begins with the Manila day, "2026-12-17". */
    period: givenText(),
    /** The prices of the jobs. */
    totalEarned: sum(),
    totalCommission: sum(),
    /** What reached the wallet. */
    netEarned: sum(),
    /** For jobs that a customer cancelled too late. */
    compensation: sum(),
    jobCount: sum(),
  }),
);
export type DailyEarnings = RecordOf<typeof dailyEarningsRecord>;

export const weeklyStatementRecord = lazy(() =>
  record({
    weekStart: z.string(),
    weekEnd: z.string(),
    completedJobsCount: z.number(),
    inAppJobsCount: sum(),
    cashJobsCount: sum(),
    inAppGrossCentavos: sum(),
    cashGrossCentavos: sum(),
    totalGrossCentavos: sum(),
    inAppFeeCentavos: sum(),
    cashFeeCentavos: sum(),
    totalFeeCentavos: sum(),
    netEarningsCentavos: sum(),
    availableBalanceCentavos: sum(),
    /** Fees of jobs paid in cash, which are still owed. */
    cashFeeDebtCentavos: sum(),
    creditLimitCentavos: sum(),
    cashRequestsPaused: flag().transform((value) => value === true),
  }),
);
export type WeeklyEarningsStatement = RecordOf<typeof weeklyStatementRecord>;

export type PayoutStatus =
  | 'pending'
  | 'aml_review_pending'
  | 'approved'
  | 'processing'
  | 'completed'
  | 'rejected'
  | 'failed'
  | 'cancelled';

export const payoutRecord = lazy(() =>
  record({
    id: id(),
    status: givenWord<PayoutStatus>(),
    method: givenWord<PayoutMethod>(),
    destinationAccount: text(),
    amount: sum(),
    transferFee: number(),
    /** The amount without the fee. */
    receivedAmount: number(),
    createdAt: givenText(),
    completedAt: text(),
    transferReference: text(),
    /** Of older withdrawals, in place of `transferReference`. */
    paymongoTransferId: text(),
    requiresAmlReview: flag(),
    rejectionReason: text(),
    failureReason: text(),
  }),
);
/** One withdrawal. */
export type Payout = RecordOf<typeof payoutRecord>;

export const payoutPreferenceRecord = lazy(() =>
  record({
    frequency: text(),
    preferredMethod: word<PayoutMethod>(),
    /** Without it nothing is saved. */
    destinationAccount: text(),
    accountName: text(),
    bankCode: text(),
  }),
);
/** The account that withdrawals usually go to. */
export type PayoutPreference = RecordOf<typeof payoutPreferenceRecord>;

export type PayoutAccount = {
  preferredMethod: PayoutMethod;
  /** Digits only. */
  destinationAccount: string;
  accountName?: string;
  bankCode?: string;
};

/** To a saved account, or to one that is typed in. */
export type Withdrawal = {
  amount: number;
  /** The fee that was shown; 0 where there is none. */
  expectedTransferFee: number;
} & (
  | { destinationId: string }
  | {
      method: PayoutMethod;
      /** Digits only. */
      destinationAccount: string;
      accountName?: string;
      bankCode?: string;
    }
);

export const payoutBankRecord = lazy(() =>
  record({
    code: id(),
    name: givenText(),
    logoKey: text(),
    /** The ways that reach this bank: "instapay", "pesonet". */
    rails: texts().transform((rails) => rails ?? []),
  }),
);
export type PayoutBank = RecordOf<typeof payoutBankRecord>;
