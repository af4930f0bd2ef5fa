import { useChatUnreadCount } from '@/areas/chat/useChatInbox';
import { useProviderRequestSummary } from '@/areas/leads/useProviderRequestSummary';
import { useCustomerRequestSummary } from '@/areas/requests/useCustomerRequestSummary';
import {
  ClipboardList,
  Coins,
  House,
  Inbox,
  MessageSquare,
  Wallet,
  Wrench,
  type IconComponent,
} from '@/components/icons';
import { Routes } from '@/constants/routes';

export type ShellTab = {
  /** The tab's route file in its group. */
  name: string;
  label: string;
  route: string;
  icon: IconComponent;
  /** The screens pushed over the tabs that belong to this one. The first tab that holds a path gets it. */
  pushed?: RegExp;
  /** What the badge counts, for screen readers: of one, of several. The number comes from the hooks below. */
  counted?: readonly [one: string, several: string];
  count?: number;
};

/** The tabs of the two bottom bars, in bar order. */
export const SHELL_TABS: Readonly<Record<'customer' | 'provider', readonly ShellTab[]>> = {
  customer: [
    {
      name: 'home',
      label: 'Home',
      route: Routes.TABS.HOME,
      icon: House,
      pushed:
        /^\/customer\/(search|services|category|provider|address-picker|booking\/(job-request|form|configure))(\/|$)/,
    },
    {
      name: 'bookings',
      label: 'Bookings',
      route: Routes.TABS.BOOKINGS,
      icon: ClipboardList,
      pushed: /^\/customer\/(booking|recurring)(\/|$)/,
      counted: ['quote to review', 'quotes to review'],
    },
    {
      name: 'messages',
      label: 'Messages',
      route: Routes.CUSTOMER.MESSAGES,
      icon: MessageSquare,
      pushed: /^\/customer\/chat(\/|$)/,
      counted: ['unread', 'unread'],
    },
    {
      name: 'wallet',
      label: 'Wallet',
      route: Routes.TABS.WALLET,
      icon: Wallet,
      pushed: /^\/customer\/(wallet-topup|payment-methods)(\/|$)/,
    },
  ],
  provider: [
    { name: 'dashboard', label: 'Home', route: Routes.PROVIDER_TABS.DASHBOARD, icon: House },
    {
      name: 'requests',
      label: 'Requests',
      route: Routes.PROVIDER_TABS.REQUESTS,
      icon: Inbox,
      pushed: /^\/provider\/(leads?(\/|$)|job\/[^/]+\/quote$)/,
      counted: ['new request', 'new requests'],
    },
    {
      name: 'jobs',
      label: 'Jobs',
      route: Routes.PROVIDER_TABS.JOBS,
      icon: Wrench,
      pushed: /^\/provider\/(job|schedule)(\/|$)/,
    },
    {
      name: 'earnings',
      label: 'Earnings',
      route: Routes.PROVIDER_TABS.EARNINGS,
      icon: Coins,
      pushed: /^\/provider\/(payouts?|payout-settings|withdraw|insights)(\/|$)/,
    },
  ],
};

/** The customer's tabs with their counts, for the tab bar and for the row under pushed screens. */
export function useCustomerTabs(): ShellTab[] {
  const counts: Readonly<Record<string, number>> = {
    bookings: useCustomerRequestSummary().awaitingDecisionCount,
    messages: useChatUnreadCount('customer'),
  };
  return SHELL_TABS.customer.map((tab) => ({ ...tab, count: counts[tab.name] }));
}

/** The Service Provider's tabs; a `live` reader also keeps the count of new requests fresh. */
export function useProviderTabs({ live = false } = {}): ShellTab[] {
  const counts: Readonly<Record<string, number>> = {
    requests: useProviderRequestSummary({ live }).summary.unseenCount,
  };
  return SHELL_TABS.provider.map((tab) => ({ ...tab, count: counts[tab.name] }));
}

/** Always the full count, also where the badge reads "9+". */
export function tabAccessibilityLabel({ label, count = 0, counted }: ShellTab): string {
  return count > 0 && counted ? `${label}, ${count} ${counted[count === 1 ? 0 : 1]}` : label;
}
