/**
 * Company workspaces: what a business books and pays together. The app only reads them. Amounts are centavos, and the
 * service does all sums.
 */
import { z } from 'zod';

import {
  flag,
  givenNumber,
  givenText,
  givenWord,
  id,
  lazy,
  list,
  maybe,
  number,
  record,
  text,
  word,
  type RecordOf,
} from '@/utils/record-fields';

export const businessAccountRecord = lazy(() =>
  record({
    id: id(),
    companyName: givenText(),
    status: givenText(),
    businessType: givenText(),
    city: text(),
    province: text(),
    /** What the signed-in person may see. */
    viewerPermissions: maybe(record({ role: text(), canViewFinancials: flag() })),
  }),
);
export type BusinessAccount = RecordOf<typeof businessAccountRecord>;

export const businessMemberRecord = lazy(() =>
  record({
    id: id(),
    firstName: text(),
    lastName: text(),
    email: text(),
    role: givenText(),
    canBook: flag(),
    canApprove: flag(),
    canViewInvoices: flag(),
  }),
);
export type BusinessMember = RecordOf<typeof businessMemberRecord>;

export const businessTermsRecord = lazy(() =>
  record({
    version: maybe(z.union([z.string(), z.number()])),
    paymentTerms: givenText(),
    /** In per cent. */
    volumeDiscountRate: number(),
    monthlyCreditLimit: number(),
  }),
);
export type BusinessTerms = RecordOf<typeof businessTermsRecord>;

export const businessContractRecord = lazy(() =>
  record({
    id: id(),
    contractType: givenText(),
    status: givenWord<'draft' | 'active' | 'cancelled'>(),
    frequency: text(),
    startDate: text(),
    endDate: text(),
    agreedRate: givenNumber(),
    providerId: text(),
  }),
);
export type BusinessContract = RecordOf<typeof businessContractRecord>;

type SettlementState =
  | 'sent'
  | 'overdue'
  | 'settled'
  | 'credit_due'
  | 'void'
  /** From before payments were reviewed: the billing status says more. */
  | 'legacy_unreviewed';

export const businessStatementSummaryRecord = lazy(() =>
  record({
    id: id(),
    invoiceNumber: givenText(),
    status: givenText(),
    settlementState: word<SettlementState>(),
    billingPeriodStart: text(),
    billingPeriodEnd: text(),
    /** Before adjustments. */
    totalAmount: givenNumber(),
  }),
);
export type BusinessStatementSummary = RecordOf<typeof businessStatementSummaryRecord>;

const lineRecord = lazy(() =>
  record({
    id: id(),
    description: givenText(),
    serviceDate: text(),
    quantity: givenNumber(),
    unitPrice: givenNumber(),
    discountAmount: number(),
    amount: givenNumber(),
    bookingId: text(),
  }),
);
export type BusinessStatementLine = RecordOf<typeof lineRecord>;

const adjustmentRecord = lazy(() =>
  record({
    id: id(),
    adjustmentType: givenWord<'debit' | 'credit' | 'write_off'>(),
    /** Never below zero: the type says which way it goes. */
    amount: givenNumber(),
    createdAt: text(),
  }),
);
export type BusinessAdjustment = RecordOf<typeof adjustmentRecord>;

const paymentRecord = lazy(() =>
  record({
    id: id(),
    entryType: givenWord<'payment' | 'reversal' | 'refund'>(),
    method: givenText(),
    externalReference: text(),
    /** Never below zero: the type says which way it goes. */
    amount: givenNumber(),
    effectiveAt: text(),
  }),
);
export type BusinessPaymentEntry = RecordOf<typeof paymentRecord>;

export const businessStatementRecord = lazy(() =>
  businessStatementSummaryRecord().extend({
    dueDate: text(),
    currency: text(),
    balance: record({
      /** Below zero when money is owed to the company. */
      balanceDue: givenNumber(),
      adjustedTotal: givenNumber(),
      paymentTotal: givenNumber(),
    }),
    items: list(lineRecord()).transform((lines) => lines ?? []),
    ledger: record({
      adjustments: list(adjustmentRecord()).transform((entries) => entries ?? []),
      payments: list(paymentRecord()).transform((entries) => entries ?? []),
    }),
  }),
);
export type BusinessStatement = RecordOf<typeof businessStatementRecord>;
