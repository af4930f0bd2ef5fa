import {
  walletFilterOptions,
  walletListItems,
  walletRowText,
} from '@/areas/payments/wallet-history';
import type { WalletTransaction } from '@/services/payments/payments.service';

const entry = (fields: Partial<WalletTransaction>): WalletTransaction => ({
  id: 'e1',
  type: 'payment',
  amount: -100,
  createdAt: '2026-03-05T09:00:00Z',
  ...fields,
});
const NOW = '2026-12-01T00:00:00Z';

test.each<[Partial<WalletTransaction>, string]>([
  [{ kind: 'tip', type: 'refund', description: 'Payment' }, 'Tip'],
  [{ kind: 'constructor', description: ' Bill split ' }, 'Bill split'],
  [{ kind: 'bill_split', description: ' ' }, 'Wallet entry'],
  [{ description: 'GCash TOP-UP' }, 'Top-up'],
  [{ description: ' Tip for Ana' }, 'Tip'],
  [{ description: 'Change order 5' }, 'Extra work'],
  [{ description: 'Suki points' }, 'Suki points'],
  [{ description: 'A tip' }, 'Payment'],
  [{ description: 'A tip', amount: 0 }, 'Credit'],
  [{ type: 'escrow_hold' }, 'Payment'],
  [{ type: 'adjustment' }, 'Adjustment'],
  [{ type: 'adjustment', amount: 0 }, 'Credit'],
  [{ type: 'wallet_topup' }, 'Top-up'],
  [{ type: 'escrow_release', description: 'Tip' }, 'Wallet entry'],
])('an entry with %j is called "%s"', (fields, label) => {
  expect(walletRowText(entry(fields), NOW).title).toBe(label);
});

const BOOKED = {
  kind: 'payment',
  bookingId: 'aaaa-1c4f',
  bookingCreatedAt: '2025-12-31T17:00:00Z',
};

test.each<[Partial<WalletTransaction>, [string, string]]>([
  [
    { ...BOOKED, serviceName: ' Aircon repair ' },
    ['Aircon repair', 'Payment · DV-2026-1C4F · Mar 5'],
  ],
  [{ ...BOOKED, serviceName: '  ' }, ['Payment', 'DV-2026-1C4F · Mar 5']],
  [{ ...BOOKED, bookingCreatedAt: null }, ['Payment', 'DV-2026-1C4F · Mar 5']],
  [{ serviceName: 'Aircon repair', createdAt: '2025-03-05' }, ['Payment', 'Mar 5, 2025']],
  [{ createdAt: 'soon' }, ['Payment', '']],
])('the row of %j reads %j', (fields, [title, subtitle]) => {
  expect(walletRowText(entry(fields), NOW)).toMatchObject({ title, subtitle });
});

it('gives a month that comes again another header, by the calendar of Manila', () => {
  const times = [
    '2026-03-31T16:00:00Z', // midnight in Manila
    '2026-03-31T15:59:00Z',
    '2026-02-03T00:00:00Z',
    '2026-03-01T00:00:00Z',
    'never',
  ];
  const items = walletListItems(times.map((createdAt, id) => entry({ id: `e${id}`, createdAt })));
  expect(items.map((item) => (item.type === 'month' ? item.label : item.lastInMonth))).toEqual([
    'April 2026',
    true,
    'March 2026',
    true,
    'February 2026',
    true,
    'March 2026',
    true,
    'Earlier',
    true,
  ]);
  expect(new Set(items.map(({ key }) => key)).size).toBe(items.length);
  const same = walletListItems([entry({}), entry({ id: 'e2' })]);
  expect(same.map((item) => item.type === 'row' && item.lastInMonth)).toEqual([false, false, true]);
});

it('has no filter for top-ups while there are none', () => {
  expect(walletFilterOptions(false).map(({ label }) => label)).toEqual([
    'All',
    'Payments',
    'Refunds',
  ]);
});
