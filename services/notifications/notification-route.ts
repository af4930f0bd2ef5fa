/** The screen that a notification opens. What is special about a type stands in its row of notice-types. */
import { buildRoute, Routes, withQuery } from '@/constants/routes';
import { isProfileOf, useProfileSwitchStore } from '@/services/account/profile-switch.store';
import { noticeType, type Opens, type PushData } from '@/services/notifications/notice-types';
import { isFilled } from '@/utils/records';

type Role = 'customer' | 'provider' | 'staff';

/** The records that a notification may name, the most telling first, with their screens. */
const RECORDS: Readonly<Record<Role, readonly (readonly [field: string, screen: string])[]>> = {
  customer: [
    ['disputeId', Routes.CUSTOMER.DISPUTE_DETAIL],
    ['bookingId', Routes.CUSTOMER.BOOKING_DETAIL],
    ['recurringBookingId', Routes.CUSTOMER.RECURRING_DETAIL],
    ['providerId', Routes.CUSTOMER.PROVIDER_PROFILE],
  ],
  provider: [
    ['disputeId', Routes.PROVIDER.DISPUTE_DETAIL],
    ['bookingId', Routes.PROVIDER.JOB_DETAIL],
  ],
  staff: [['bookingId', Routes.STAFF.JOB_DETAIL]],
};

function screenFor(role: Role, type: string, data: PushData): string | null {
  const opens: Opens = noticeType(type)[role] ?? {};
  const always = read(opens.always, data);
  if (always !== undefined) return always;

  const named = RECORDS[role].find(([field]) => isFilled(data[field]));
  if (named?.[0] !== 'disputeId') {
    const instead = read(opens.instead, data);
    if (instead !== undefined) return instead;
  }
  if (!named) return opens.otherwise ?? null;
  const [field, screen] = named;
  const id = String(data[field]);
  return field === 'bookingId' && opens.booking
    ? bookingScreen(opens.booking, id, opens.bookingQuery?.(data))
    : buildRoute(screen, { id });
}

const read = (screen: Opens['always'], data: PushData) =>
  typeof screen === 'function' ? screen(data) : screen;

/** Some screens of a booking have its id in their path, the others in the query. */
function bookingScreen(path: string, id: string, query?: [name: string, value: unknown]): string {
  const screen = path.includes('[id]')
    ? buildRoute(path, { id })
    : withQuery(path, 'bookingId', id);
  return query ? withQuery(screen, ...query) : screen;
}

/** The screen for a customer or a Service Provider, or null when there is none. */
export function resolveNotificationRoute(
  type: string,
  data: PushData | null | undefined,
  role: 'customer' | 'provider',
): string | null {
  return screenFor(role, type, data ?? {});
}

/** The same for a team member, who always has somewhere to go. */
export function resolveStaffNotificationRoute(
  type: string,
  data: PushData | null | undefined,
): string {
  return screenFor('staff', type, data ?? {}) ?? Routes.STAFF.JOBS;
}

/** The same for whoever is signed in; somebody without a known role is a customer. */
export function notificationRouteFor(role: unknown, type: string, data: PushData): string | null {
  if (role === 'provider_staff') return resolveStaffNotificationRoute(type, data);
  const [own, other] =
    role === 'provider' ? (['provider', 'customer'] as const) : (['customer', 'provider'] as const);
  const notice = noticeType(type);
  const { activeProfileId } = useProfileSwitchStore.getState();
  // Whoever uses their other profile hears of its quotes and jobs too.
  const isForOther = notice[other] && !notice[own] && isProfileOf(other, activeProfileId);
  return resolveNotificationRoute(type, data, isForOther ? other : own);
}
