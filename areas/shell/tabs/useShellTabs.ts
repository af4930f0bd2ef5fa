import { useChatUnreadCount } from '@/areas/chat/useChatInbox';
import { useProviderRequestSummary } from '@/areas/leads/useProviderRequestSummary';
import { useCustomerRequestSummary } from '@/areas/requests/useCustomerRequestSummary';
import {
  CUSTOMER_TAB_LABELS,
  PROVIDER_TAB_LABELS,
  type CustomerTabLabel,
  type ProviderTabLabel,
} from '@/areas/shell/tabs/tab-labels-copy';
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
  label: CustomerTabLabel | ProviderTabLabel;
  route: string;
  icon: IconComponent;
  count?: number;
  /** What is counted, for screen readers. */
  countWords?: string;
};

/** The customer's tabs with their counts, for the tab bar and for the row under pushed screens. */
export function useCustomerTabs(): ShellTab[] {
  const quotes = useCustomerRequestSummary().awaitingDecisionCount;
  const unread = useChatUnreadCount();
  const [home, bookings, messages, wallet] = CUSTOMER_TAB_LABELS;
  return [
    { name: 'home', label: home, route: Routes.TABS.HOME, icon: House },
    {
      name: 'bookings',
      label: bookings,
      route: Routes.TABS.BOOKINGS,
      icon: ClipboardList,
      count: quotes,
      countWords: quotes === 1 ? 'quote to review' : 'quotes to review',
    },
    {
      name: 'messages',
      label: messages,
      route: Routes.CUSTOMER.MESSAGES,
      icon: MessageSquare,
      count: unread,
      countWords: 'unread',
    },
    { name: 'wallet', label: wallet, route: Routes.TABS.WALLET, icon: Wallet },
  ];
}

/** The Service Provider's tabs; a `live` reader also keeps the count of new requests fresh. */
export function useProviderTabs({ live = false } = {}): ShellTab[] {
  const unseen = useProviderRequestSummary({ live }).summary.unseenCount;
  const [home, requests, jobs, earnings] = PROVIDER_TAB_LABELS;
  return [
    { name: 'dashboard', label: home, route: Routes.PROVIDER_TABS.DASHBOARD, icon: House },
    {
      name: 'requests',
      label: requests,
      route: Routes.PROVIDER_TABS.REQUESTS,
      icon: Inbox,
      count: unseen,
      countWords: unseen === 1 ? 'new request' : 'new requests',
    },
    { name: 'jobs', label: jobs, route: Routes.PROVIDER_TABS.JOBS, icon: Wrench },
    { name: 'earnings', label: earnings, route: Routes.PROVIDER_TABS.EARNINGS, icon: Coins },
  ];
}

/** Always the full count, also where the badge reads "9+". */
export function tabAccessibilityLabel({ label, count = 0, countWords }: ShellTab): string {
  return count > 0 ? `${label}, ${count} ${countWords}` : label;
}
