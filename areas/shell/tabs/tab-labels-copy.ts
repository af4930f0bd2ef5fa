import { SHELL_TABS } from '@/areas/shell/tabs/tabs';

/** The labels of the two bottom bars, in bar order. */
export const CUSTOMER_TAB_LABELS = SHELL_TABS.customer.map(({ label }) => label);
export const PROVIDER_TAB_LABELS = SHELL_TABS.provider.map(({ label }) => label);
