/** How the entries of a wallet's history are worded and put under their months. All pure functions. */
import {
  ClipboardList,
  Coins,
  CreditCard,
  HandCoins,
  type IconComponent,
  Receipt,
  Undo2,
  Wallet,
} from '@/components/icons';
import type { WalletGroup, WalletTransaction } from '@/services/payments/payments.service';
import { type DateInput, manilaTime, MONTHS } from '@/utils/manila-clock';
import { formatBookingRef, formatShortDate } from '@/utils/manila-date';
import type { ChoiceOption } from '@/utils/tab-labels';

// Which entries are shown

export type WalletFilter = 'all' | WalletGroup;

const FILTERS: readonly ChoiceOption<WalletFilter>[] = [
  { value: 'all', label: 'All' },
  { value: 'topup', label: 'Top-ups' },
  { value: 'payment', label: 'Payments' },
  { value: 'refund', label: 'Refunds' },
];
const WITHOUT_TOP_UPS = FILTERS.filter(({ value }) => value !== 'topup');

export const walletFilterOptions = (walletTopUpsEnabled: boolean) =>
  walletTopUpsEnabled ? FILTERS : WITHOUT_TOP_UPS;

// What an entry is

export type WalletEntryKind = { label: string; icon: IconComponent };

const KINDS = {
  payment: { label: 'Payment', icon: CreditCard },
  refund: { label: 'Refund', icon: Undo2 },
  tip: { label: 'Tip', icon: HandCoins },
  extra_work: { label: 'Extra work', icon: ClipboardList },
  top_up: { label: 'Top-up', icon: Wallet },
  credit: { label: 'Credit', icon: Coins },
  adjustment: { label: 'Adjustment', icon: Coins },
  service_fee: { label: 'Service fee', icon: Receipt },
  referral: { label: 'Referral bonus', icon: Coins },
  suki: { label: 'Suki points', icon: Coins },
  wallet_entry: { label: 'Wallet entry', icon: Receipt },
} as const satisfies Record<string, WalletEntryKind>;
type Kind = keyof typeof KINDS;

const isKnown = (kind: string): kind is Kind => Object.hasOwn(KINDS, kind);

/** How the descriptions of older entries begin. */
const BEGINNINGS: readonly [start: string, kind: Kind][] = [
  ['tip', 'tip'],
  ['change order', 'extra_work'],
  ['referral', 'referral'],
  ['suki', 'suki'],
];

/** For entries from before the service named their kind. */
function kindByType({ type, amount }: WalletTransaction, description: string): Kind {
  const isMoneyIn = amount >= 0;
  switch (type) {
    case 'refund':
    case 'service_fee':
      return type;
    case 'topup':
    case 'wallet_topup':
      return 'top_up';
    case 'adjustment':
      return isMoneyIn ? 'credit' : 'adjustment';
    case 'payment':
    case 'escrow_hold': {
      const words = description.toLowerCase();
      if (words.includes('top-up')) return 'top_up';
      const known = BEGINNINGS.find(([start]) => words.startsWith(start));
      return known?.[1] ?? (isMoneyIn ? 'credit' : 'payment');
    }
    default:
      return 'wallet_entry';
  }
}

function walletEntryKind(entry: WalletTransaction): WalletEntryKind {
  const { kind } = entry;
  const description = entry.description?.trim() ?? '';
  if (!kind) return KINDS[kindByType(entry, description)];
  if (isKnown(kind)) return KINDS[kind];
  const { label, icon } = KINDS.wallet_entry;
  return { label: description || label, icon };
}

// What its row says

/** `kindOf` is for the other kind of wallet, whose entries have names of their own. */
export function walletRowText(
  entry: WalletTransaction,
  now: DateInput = Date.now(),
  kindOf: (entry: WalletTransaction) => WalletEntryKind = walletEntryKind,
) {
  const { bookingId, bookingCreatedAt, createdAt } = entry;
  const kind = kindOf(entry);
  const service = bookingId ? entry.serviceName?.trim() : '';
  const reference = bookingId ? formatBookingRef(bookingId, bookingCreatedAt || createdAt) : '';
  const parts = [service ? kind.label : '', reference, formatShortDate(createdAt, now)];
  return {
    title: service || kind.label,
    subtitle: parts.filter(Boolean).join(' · '),
    kind,
  };
}

// Under which month it stands

function walletMonth(createdAt: string): { key: string; label: string } {
  const at = manilaTime(createdAt);
  if (!at) return { key: 'unknown', label: 'Earlier' };
  return { key: at.key.slice(0, 7), label: `${MONTHS[at.month - 1]} ${at.year}` };
}

type WalletListItem =
  | { type: 'month'; key: string; label: string }
  | { type: 'row'; key: string; entry: WalletTransaction; lastInMonth: boolean };

/** In the service's order: a month that comes up again gets another header. */
export function walletListItems(entries: readonly WalletTransaction[]): WalletListItem[] {
  const months = entries.map(({ createdAt }) => walletMonth(createdAt));
  return entries.flatMap((entry, index): WalletListItem[] => {
    const { key, label } = months[index]!;
    const row: WalletListItem = {
      type: 'row',
      key: entry.id,
      entry,
      lastInMonth: months[index + 1]?.key !== key,
    };
    const isFirst = months[index - 1]?.key !== key;
    return isFirst ? [{ type: 'month', key: `month-${key}-${index}`, label }, row] : [row];
  });
}
