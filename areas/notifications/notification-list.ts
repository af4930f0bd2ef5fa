import {
  Award,
  Ban,
  Bell,
  Briefcase,
  Building2,
  CalendarCheck,
  Car,
  CheckCircle2,
  ClipboardList,
  Clock,
  FileText,
  Headphones,
  MapPin,
  MapPinned,
  MessageSquare,
  Receipt,
  Repeat,
  Scale,
  Search,
  Shield,
  Star,
  Tag,
  User,
  Users,
  Wallet,
  XCircle,
  type IconComponent,
} from '@/components/icons';
import type { Notification } from '@/services/notifications/notifications.service';
import { manilaDayGroup } from '@/utils/manila-date';

/** Every bell reads this one entry of the query cache, so that one refresh reaches them all. */
export const NOTIF_UNREAD_KEY = ['notifUnread'] as const;
export const NOTIF_UNREAD_STALE_MS = 60_000;

const TYPES_BY_ICON: readonly (readonly [IconComponent, readonly string[]])[] = [
  [CalendarCheck, ['booking_created', 'booking_confirmed', 'quote_accepted', 'job_accepted']],
  [CheckCircle2, ['auto_confirmed', 'job_completed']],
  [User, ['provider_assigned', 'customer_suspended', 'customer_reactivated']],
  [Car, ['provider_en_route']],
  [MapPin, ['provider_arrived']],
  [
    Wallet,
    [
      'payment',
      'payment_released',
      'refund_processed',
      'recurring_auto_charge_succeeded',
      'customer_paid',
      'payout',
    ],
  ],
  [Scale, ['dispute_update']],
  [Star, ['rating_received', 'quality_standing', 'review_reply']],
  [Tag, ['promo', 'referral', 'suki']],
  [MapPinned, ['area_launch', 'service_area_change_approved', 'service_area_change_rejected']],
  [MessageSquare, ['new_message', 'chat_started', 'chat_last_message']],
  [Headphones, ['support_update', 'request_ops_review']],
  [
    Ban,
    [
      'customer_cancelled',
      'provider_cancelled',
      'booking_cancelled',
      'job_request_cancelled',
      'provider_suspended',
    ],
  ],
  [
    Receipt,
    [
      'new_quote',
      'quote_updated',
      'change_order_created',
      'change_order_approved',
      'change_order_declined',
    ],
  ],
  [XCircle, ['quote_withdrawn', 'quote_declined', 'quote_not_selected']],
  [
    Clock,
    [
      'quote_expired',
      'booking_expired',
      'change_order_expired',
      'no_provider_available',
      'recurring_auto_charge_failed',
      'recurring_auto_charge_suspended',
      'nbi_expiring',
      'police_clearance_expiring',
    ],
  ],
  [Search, ['request_still_looking', 'request_reopened', 'job_request_reopened']],
  [Repeat, ['recurring_update']],
  [Building2, ['business_update']],
  [FileText, ['dsr_info_requested', 'provider_clearance_checked', 'consent_update']],
  [
    Briefcase,
    [
      'team_invite',
      'team_invite_declined',
      'team_member_left',
      'team_member_approved',
      'team_member_rejected',
      'team_member_sent_back',
      'provider_approved',
      'provider_rejected',
      'provider_application_returned',
      'provider_application_received',
      'provider_reactivated',
    ],
  ],
  [ClipboardList, ['new_job_request', 'new_job_available']],
  [Shield, ['payout_security']],
  [
    Award,
    [
      'tier_upgrade',
      'provider_tier_changed',
      'provider_certification_verified',
      'provider_certification_unverified',
    ],
  ],
  [Users, ['provider_staff_approved', 'provider_staff_rejected']],
];

const ICON_BY_TYPE = new Map(
  TYPES_BY_ICON.flatMap(([icon, types]) => types.map((type) => [type, icon] as const)),
);

export function notificationIcon(type: string): IconComponent {
  return ICON_BY_TYPE.get(type) ?? Bell;
}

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
