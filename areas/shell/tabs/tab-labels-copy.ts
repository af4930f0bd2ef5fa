/** The visible tabs of the two bottom bars, in bar order. */
export const CUSTOMER_TAB_LABELS = ['Home', 'Bookings', 'Messages', 'Wallet'] as const;
export const PROVIDER_TAB_LABELS = ['Home', 'Requests', 'Jobs', 'Earnings'] as const;

export type CustomerTabLabel = (typeof CUSTOMER_TAB_LABELS)[number];
export type ProviderTabLabel = (typeof PROVIDER_TAB_LABELS)[number];
