/** What became of a payment on a hosted page. All pure functions. */
import type { PaymentAttempt } from '@/services/payments/payments.service';

export type PaymentOutcome =
  | 'confirming'
  | 'received'
  | 'cancelled'
  | 'failed'
  | 'needs_review'
  | 'still_pending'
  /** The service couldn't be asked. */
  | 'error'
  /** Nobody is signed in, so that the service tells nothing. */
  | 'signed_out'
  /** The link back names no payment. */
  | 'missing';

const SETTLED: ReadonlyMap<string, PaymentOutcome> = new Map([
  ['succeeded', 'received'],
  ['paid', 'received'],
  ['cancelled', 'cancelled'],
  ['canceled', 'cancelled'],
  ['failed', 'failed'],
  ['expired', 'failed'],
  ['needs_review', 'needs_review'],
]);

/** The customer has paid, and the money hasn't arrived yet. */
const ON_ITS_WAY = 'processing';
const OPEN: ReadonlySet<string> = new Set([
  ON_ITS_WAY,
  'pending',
  'awaiting_payment',
  'creating',
  'open',
]);

const statusOf = (attempt: PaymentAttempt | null) => attempt?.status?.toLowerCase() ?? '';

type Check = {
  /** The customer closed the payment page. */
  wasLeft: boolean;
  isLast: boolean;
};

export function outcomeOf(attempt: PaymentAttempt, { wasLeft, isLast }: Check): PaymentOutcome {
  const status = statusOf(attempt);
  const settled = attempt.needsReview ? 'needs_review' : SETTLED.get(status);
  if (settled) return settled;
  if (wasLeft && status !== ON_ITS_WAY) return 'cancelled';
  return OPEN.has(status) && !isLast ? 'confirming' : 'still_pending';
}
