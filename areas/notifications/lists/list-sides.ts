import type { TextStyle } from 'react-native';

import { obFont } from '@/components/theme/original-blue';
import { Routes } from '@/constants/routes';
import { resolveNotificationRoute } from '@/services/notifications/notification-route';
import type { Notification } from '@/services/notifications/notifications.service';

/** Where the list of a customer and that of a Service Provider differ. */
export type ListSide = {
  role: 'customer' | 'provider';
  /** The list's own address. */
  route: string;
  home: string;
  backLabel: string;
  settings: string;
  /** Notices whose words matter to the end; the others show two lines. */
  wholeBodies: ReadonlySet<string>;
  unreadTitle: TextStyle;
  markAllFailed: string;
};

export const CUSTOMER_LIST: ListSide = {
  role: 'customer',
  route: Routes.CUSTOMER.NOTIFICATIONS,
  home: Routes.TABS.HOME,
  backLabel: 'Go back from notifications',
  settings: Routes.CUSTOMER.SETTINGS,
  wholeBodies: new Set([
    'provider_approved',
    'provider_rejected',
    'team_member_rejected',
    'team_invite',
  ]),
  unreadTitle: { fontFamily: obFont.semiBold },
  markAllFailed: 'Could not mark notifications as read.',
};

export const PROVIDER_LIST: ListSide = {
  role: 'provider',
  route: Routes.PROVIDER.NOTIFICATIONS,
  home: Routes.PROVIDER_TABS.DASHBOARD,
  backLabel: 'Back',
  settings: Routes.PROVIDER.NOTIFICATION_SETTINGS,
  wholeBodies: new Set([
    'provider_approved',
    'provider_rejected',
    'team_member_left',
    'team_invite_declined',
  ]),
  unreadTitle: { fontFamily: obFont.bold },
  markAllFailed: "Couldn't mark notifications as read.",
};

/** The page that a notice opens; null where it has none but the list itself. */
export function pageOf({ type, data }: Notification, { role, route }: ListSide): string | null {
  const page = resolveNotificationRoute(type, data, role);
  return page === route ? null : page;
}

/** Whoever can't open a page for the rest reads it here. */
export const showsWholeBody = (notice: Notification, side: ListSide): boolean =>
  side.wholeBodies.has(notice.type) || (side.role === 'customer' && pageOf(notice, side) === null);
