/** How money reaches a Service Provider: the methods, their account numbers, and how withdrawals are worded. */
import type { StatusTone } from '@/components/theme/tokens';
import { PAYMENT_BRAND_META, type PaymentBrand } from '@/services/payments/payment-methods';
import {
  PAYOUT_METHOD_IDS,
  type PayoutMethod,
  type PayoutStatus,
} from '@/services/payments/payout.types';
import { entryOf } from '@/utils/code-words';

// The methods

export interface PayoutMethodOption {
  id: PayoutMethod;
  label: string;
  logoKey: PaymentBrand;
  detail?: string;
  accountLabel: string;
  placeholder: string;
  keyboard: 'phone-pad' | 'number-pad';
}

const WALLET = { placeholder: '0917 123 4567', keyboard: 'phone-pad' } as const;
const BANK = {
  detail: 'Bank account',
  accountLabel: 'Account number',
  placeholder: '8 to 16 digits',
  keyboard: 'number-pad',
} as const;

const METHODS: Readonly<Record<PayoutMethod, Omit<PayoutMethodOption, 'id' | 'label'>>> = {
  gcash: { logoKey: 'gcash', accountLabel: 'GCash number', ...WALLET },
  maya: { logoKey: 'maya', accountLabel: 'Maya number', ...WALLET },
  bank_instapay: { logoKey: 'instapay', ...BANK },
  bank_pesonet: { logoKey: 'pesonet', ...BANK },
};

export const PAYOUT_METHODS: readonly PayoutMethodOption[] = PAYOUT_METHOD_IDS.map((id) => ({
  id,
  label: PAYMENT_BRAND_META[METHODS[id].logoKey].label,
  ...METHODS[id],
}));

export const payoutMethodOption = (id: string | null | undefined): PayoutMethodOption | undefined =>
  PAYOUT_METHODS.find((method) => method.id === id);

export const payoutMethodLabel = (id: string | null | undefined): string =>
  payoutMethodOption(id)?.label ?? 'Bank';

export const isPayoutMethod = (value: unknown): value is PayoutMethod =>
  PAYOUT_METHOD_IDS.some((id) => id === value);

type PayoutRail = 'instapay' | 'pesonet';

/** The way to a bank; none for an e-wallet. */
export function railForMethod(method: PayoutMethod | null | undefined): PayoutRail | null {
  if (method === 'bank_instapay') return 'instapay';
  return method === 'bank_pesonet' ? 'pesonet' : null;
}

/** Whether a number that was typed for one method can't belong to the other. */
export const accountKindChanged = (previous: PayoutMethod | null, next: PayoutMethod): boolean =>
  previous !== null && (railForMethod(previous) === null) !== (railForMethod(next) === null);

// Account numbers

export const accountDigits = (text: string): string => text.replace(/\D/g, '');

/** "••••4567" */
export function maskAccount(text: string | null | undefined): string {
  const digits = accountDigits(text ?? '');
  return `••••${digits.length >= 4 ? digits.slice(-4) : ''}`;
}

/** "GCash ••••4567" */
export const payoutDestination = (
  method: string | null | undefined,
  account: string | null | undefined,
): string => `${payoutMethodLabel(method)} ${maskAccount(account)}`;

export function accountProblem(method: PayoutMethod, account: string): string | null {
  const digits = accountDigits(account);
  if (!digits) return 'Enter the account number';
  if (railForMethod(method) === null)
    return /^09\d{9}$/.test(digits) ? null : 'Use an 11-digit number that starts with 09';
  // "1234 5678 9O12": what is left without the letter is another account.
  const isBroken = /\d.*[a-z].*\d/i.test(account);
  return /^\d{8,16}$/.test(digits) && !isBroken ? null : 'Use 8 to 16 digits';
}

// How far a withdrawal is

type StatusLook = { label: string; tone: StatusTone };
/** "open": still under way; "returned": the amount is back in the balance. */
type Progress = StatusLook & { stage: 'open' | 'sent' | 'returned' };

const IN_REVIEW: Progress = { label: 'In review', tone: 'warning', stage: 'open' };
const STATUSES: Readonly<Record<PayoutStatus, Progress>> = {
  pending: IN_REVIEW,
  aml_review_pending: IN_REVIEW,
  approved: { label: 'Approved', tone: 'info', stage: 'open' },
  processing: { label: 'Sending', tone: 'info', stage: 'open' },
  completed: { label: 'Sent', tone: 'success', stage: 'sent' },
  rejected: { label: 'Declined', tone: 'danger', stage: 'returned' },
  failed: { label: 'Failed', tone: 'danger', stage: 'returned' },
  cancelled: { label: 'Cancelled', tone: 'neutral', stage: 'returned' },
};

export const payoutStatusDisplay = (status: string): StatusLook =>
  entryOf(STATUSES, status) ?? { label: 'Updating', tone: 'neutral' };

export const isOpenPayout = (status: string): boolean =>
  entryOf(STATUSES, status)?.stage === 'open';

export const payoutMoneyReturned = (status: string): boolean =>
  entryOf(STATUSES, status)?.stage === 'returned';

// Amounts

/** As it stands in the amount field: "10.50". */
export const amountInputText = (centavos: number): string => (centavos / 100).toFixed(2);

/** "+₱50.00" or "−₱50.00" */
export const signedPeso = (centavos: number, format: (centavos: number) => string): string =>
  `${centavos < 0 ? '−' : '+'}${format(Math.abs(centavos))}`;

/** The same for a screen reader: "minus ₱50.00". */
export const signedPesoSpoken = (centavos: number, format: (centavos: number) => string): string =>
  `${centavos < 0 ? 'minus' : 'plus'} ${format(Math.abs(centavos))}`;
