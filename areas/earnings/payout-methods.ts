/** How money reaches a Service Provider: the methods, their account numbers, and how withdrawals are worded. */
import type { StatusTone } from '@/components/theme/tokens';
import type { PaymentBrand } from '@/services/payments/payment-methods';
import { PAYOUT_METHOD_IDS, type PayoutMethod } from '@/services/payments/payout.types';

// The methods

export interface PayoutMethodOption {
  id: PayoutMethod;
  label: string;
  logoKey: PaymentBrand;
  detail?: string;
  accountLabel: string;
  placeholder: string;
  keyboard: 'phone-pad' | 'number-pad';
  maxLength: number;
}

const WALLET = { placeholder: '0917 123 4567', keyboard: 'phone-pad', maxLength: 13 } as const;
const BANK = {
  detail: 'Bank account',
  accountLabel: 'Account number',
  placeholder: '8 to 16 digits',
  keyboard: 'number-pad',
  maxLength: 19,
} as const;

export const PAYOUT_METHODS: readonly PayoutMethodOption[] = [
  { id: 'gcash', label: 'GCash', logoKey: 'gcash', accountLabel: 'GCash number', ...WALLET },
  { id: 'maya', label: 'Maya', logoKey: 'maya', accountLabel: 'Maya number', ...WALLET },
  { id: 'bank_instapay', label: 'InstaPay', logoKey: 'instapay', ...BANK },
  { id: 'bank_pesonet', label: 'PESONet', logoKey: 'pesonet', ...BANK },
];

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
  return /^\d{8,16}$/.test(digits) ? null : 'Use 8 to 16 digits';
}

// How far a withdrawal is

type StatusLook = { label: string; tone: StatusTone };

const IN_REVIEW: StatusLook = { label: 'In review', tone: 'warning' };
const STATUS_LOOKS: ReadonlyMap<string, StatusLook> = new Map<string, StatusLook>([
  ['pending', IN_REVIEW],
  ['aml_review_pending', IN_REVIEW],
  ['approved', { label: 'Approved', tone: 'info' }],
  ['processing', { label: 'Sending', tone: 'info' }],
  ['completed', { label: 'Sent', tone: 'success' }],
  ['rejected', { label: 'Declined', tone: 'danger' }],
  ['failed', { label: 'Failed', tone: 'danger' }],
  ['cancelled', { label: 'Cancelled', tone: 'neutral' }],
]);

export const payoutStatusDisplay = (status: string): StatusLook =>
  STATUS_LOOKS.get(status) ?? { label: 'Updating', tone: 'neutral' };

const OPEN_PAYOUT_STATUSES: readonly string[] = [
  'aml_review_pending',
  'pending',
  'approved',
  'processing',
];

export const isOpenPayout = (status: string): boolean => OPEN_PAYOUT_STATUSES.includes(status);

/** Whether the amount is back in the balance. */
export const payoutMoneyReturned = (status: string): boolean =>
  ['rejected', 'failed', 'cancelled'].includes(status);

// Amounts

/** As it stands in the amount field: "10.50". */
export const amountInputText = (centavos: number): string => (centavos / 100).toFixed(2);

/** "+₱50.00" or "−₱50.00" */
export const signedPeso = (centavos: number, format: (centavos: number) => string): string =>
  `${centavos < 0 ? '−' : '+'}${format(Math.abs(centavos))}`;

/** The same for a screen reader: "minus ₱50.00". */
export const signedPesoSpoken = (centavos: number, format: (centavos: number) => string): string =>
  `${centavos < 0 ? 'minus' : 'plus'} ${format(Math.abs(centavos))}`;
