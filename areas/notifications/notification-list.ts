import type { IconComponent } from '@/components/icons';
import { noticeType } from '@/services/notifications/notice-types';
import type { Notification } from '@/services/notifications/notifications.service';
import { manilaDayGroup } from '@/utils/manila-date';

export const notificationIcon = (type: string): IconComponent => noticeType(type).icon;

/** What a screen reader says of a row of the list. */
export function notificationRowLabel(title: string, body: string, unread: boolean): string {
  const label = `${title}. ${body}`.trim();
  if (!unread) return label;
  return /[.!?]$/.test(label) ? `${label} Unread` : `${label}. Unread`;
}

const DAY_GROUPS = ['Today', 'Yesterday', 'Earlier'] as const;

type NotificationSection = { title: (typeof DAY_GROUPS)[number]; data: Notification[] };

export function groupByManilaDay(
  items: readonly Notification[],
  now: number | Date = Date.now(),
): NotificationSection[] {
  return DAY_GROUPS.map((title) => ({
    title,
    data: items.filter((item) => manilaDayGroup(item.createdAt, now) === title),
  })).filter((section) => section.data.length > 0);
}
