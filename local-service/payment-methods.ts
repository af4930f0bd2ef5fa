import type { ExternalPaymentMethod } from '@/services/payments/payment-methods';

/** What can be paid with on a page outside the app: all that the app knows. */
export const EXTERNAL_METHODS = {
  card: 'card',
  gcash: 'gcash',
  maya: 'maya',
  qrph: 'qrph',
} as const satisfies { [Method in ExternalPaymentMethod]: Method };
