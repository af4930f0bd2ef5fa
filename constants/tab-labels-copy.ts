/** The visible tabs of the two bottom bars, in bar order. */
export const CUSTOMER_TAB_LABELS = ['Home', 'Bookings', 'Messages', 'Wallet'] as const;
export const PROVIDER_TAB_LABELS = ['Home', 'Requests', 'Jobs', 'Earnings'] as const;

export type CustomerTabLabel = (typeof CUSTOMER_TAB_LABELS)[number];
export type ProviderTabLabel = (typeof PROVIDER_TAB_LABELS)[number];

/** What a screen reader says of a tab: always the full count, also where the badge reads "9+". */
export function tabAccessibilityLabel(label: string, count = 0, words: TabCountWords = { one: '', many: '' }): string {
  return count > 0 ? `${label}, ${count} ${count === 1 ? words.one : words.many}` : label;
}

export type TabCountWords = { one: string; many: string };

export const QUOTES_TO_REVIEW: TabCountWords = { one: 'quote to review', many: 'quotes to review' };
export const UNREAD: TabCountWords = { one: 'unread', many: 'unread' };
export const NEW_REQUESTS: TabCountWords = { one: 'new request', many: 'new requests' };
