import type { StatusTone } from '@/components/theme/tokens';
import type { BookingStatus } from '@/services/bookings/booking.types';
import { type CodeTable, entryOf } from '@/utils/code-words';

type StatusRow = {
  tone: StatusTone;
  label: string;
  customerLabel?: string;
  customerTone?: StatusTone;
};

const CANCELLED: StatusRow = { tone: 'neutral', label: 'Cancelled' };

const BOOKING_STATUSES: CodeTable<BookingStatus, StatusRow> = {
  requested: { tone: 'warning', label: 'New request', customerLabel: 'Waiting for quotes' },
  quoted: { tone: 'info', label: 'Quote received', customerLabel: 'Quote ready' },
  pending: { tone: 'warning', label: 'Pending' },
  matched: { tone: 'info', label: 'Matched' },
  payment_pending: { tone: 'warning', label: 'Payment pending' },
  paid: { tone: 'info', label: 'Confirmed', customerLabel: 'Booked' },
  provider_en_route: { tone: 'info', label: 'On the way' },
  provider_arrived: { tone: 'info', label: 'Arrived' },
  in_progress: { tone: 'success', label: 'In progress' },
  completed_by_provider: { tone: 'success', label: 'Awaiting confirm' },
  confirmed: { tone: 'success', label: 'Completed' },
  disputed: { tone: 'danger', label: 'Disputed' },
  resolved: { tone: 'success', label: 'Dispute resolved' },
  payout_ready: { tone: 'success', label: 'Payout ready', customerLabel: 'Completed' },
  paid_out: {
    tone: 'neutral',
    label: 'Paid out',
    customerLabel: 'Completed',
    customerTone: 'success',
  },
  cancelled_by_customer: CANCELLED,
  cancelled_by_provider: CANCELLED,
  cancelled_by_admin: CANCELLED,
};

/** The words and the tone of a booking status: customers read kinder words than everybody else. */
export function badgeConfig(
  status: string,
  audience = 'customer',
): { label: string; tone: StatusTone } {
  const isCustomer = audience === 'customer';
  const row = entryOf(BOOKING_STATUSES, status);
  if (!row) return { tone: 'neutral', label: isCustomer ? 'Updated' : status };
  return {
    tone: (isCustomer && row.customerTone) || row.tone,
    label: (isCustomer && row.customerLabel) || row.label,
  };
}

export function statusBadgeLabel(status: string, audience = 'customer'): string {
  return badgeConfig(status, audience).label;
}
