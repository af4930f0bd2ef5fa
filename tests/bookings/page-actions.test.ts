import {
  type BookingPageAction,
  bookingPageActions,
  type BookingPageFacts,
  bookingPaymentReceiptLabel,
} from '@/areas/bookings/booking-detail/booking-page-actions';

const NOW = Date.parse('2026-01-05T04:00:00Z');

const FACTS: Omit<BookingPageFacts, 'status'> = {
  bookingType: 'fixed_price',
  providerId: 'p1',
  paymentCheckNeeded: false,
  payBy: null,
  nowMs: NOW,
  hasPhotos: false,
  changeOrderCount: 0,
  hasProblemReport: false,
  problemReportDeadlinePassed: false,
  review: 'none',
  tipOffer: null,
  requestHasChat: false,
};

type Facts = Partial<BookingPageFacts>;
type Actions = BookingPageAction[];

const REQUEST = { bookingType: 'quote_based' } as const;

test.each<[BookingPageFacts['status'], Facts, BookingPageAction | null, Actions]>([
  ['requested', REQUEST, null, ['requestStatus', 'getHelp', 'cancel']],
  [
    'requested',
    { ...REQUEST, requestHasChat: true },
    null,
    ['requestStatus', 'messages', 'getHelp', 'cancel'],
  ],
  ['quoted', REQUEST, 'quotes', ['requestStatus', 'messages', 'getHelp', 'cancel']],
  ['requested', {}, null, ['getHelp', 'cancel']],
  ['payment_pending', {}, 'pay', ['message', 'getHelp', 'cancel']],
  ['payment_pending', { providerId: null }, 'pay', ['messages', 'getHelp', 'cancel']],
  ['payment_pending', { paymentMethod: 'gcash' }, 'getHelp', ['message']],
  ['payment_pending', { payBy: new Date(NOW).toISOString() }, 'getHelp', ['message']],
  [
    'payment_pending',
    { overduePaymentEvidence: 'no_attempt' },
    'sendAgain',
    ['message', 'getHelp', 'cancel'],
  ],
  ['matched', { paymentCheckNeeded: true }, 'getHelp', ['message']],
  ['paid', {}, 'message', ['getHelp', 'cancel']],
  ['paid', { providerId: null }, null, ['getHelp', 'cancel']],
  ['paid', { changeOrderCount: null }, 'message', ['getHelp', 'cancel']],
  ['paid', { changeOrderCount: 1 }, 'message', ['extraWork', 'getHelp', 'cancel']],
  ['provider_arrived', { changeOrderCount: 1 }, 'message', ['extraWork', 'getHelp']],
  ['in_progress', { changeOrderCount: null }, 'message', ['extraWork', 'getHelp']],
  ['in_progress', {}, 'message', ['getHelp']],
  [
    'completed_by_provider',
    { hasPhotos: true },
    'confirmJob',
    ['message', 'photos', 'reportProblem', 'getHelp'],
  ],
  ['confirmed', { tipOffer: 'add' }, 'review', ['bookAgain', 'tip', 'reportProblem', 'getHelp']],
  ['confirmed', { review: 'loading' }, null, ['bookAgain', 'reportProblem', 'getHelp']],
  [
    'confirmed',
    { review: 'done', tipOffer: 'sent' },
    'bookAgain',
    ['tipped', 'reportProblem', 'getHelp'],
  ],
  ['disputed', { hasProblemReport: true }, 'viewReport', ['getHelp']],
  ['disputed', {}, 'getHelp', []],
  ['resolved', { hasProblemReport: true }, 'bookAgain', ['viewReport', 'getHelp']],
  ['cancelled_by_customer', { paymentMethod: 'wallet' }, 'sendAgain', ['wallet', 'getHelp']],
  ['pending', {}, null, ['getHelp']],
])('"%s" with %j leads to %s, then %j', (status, facts, primary, rows) => {
  expect(bookingPageActions({ ...FACTS, ...facts, status })).toEqual({ primary, rows });
});

test.each([
  ['refunded', null, 'Refunded'],
  ['refunded', 'wallet', 'Refunded'],
  ['refunded', 'gcash', 'Paid with GCash'],
  ['partially_refunded', null, null],
  ['held', 'cash', 'Paid with another method'],
] as const)('escrow "%s" and method %s read %s', (escrowStatus, paymentMethod, label) => {
  const labels = new Map([['gcash', 'GCash']]);
  expect(bookingPaymentReceiptLabel({ escrowStatus, paymentMethod }, labels)).toBe(label);
});
