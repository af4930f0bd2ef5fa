/** The screen that a notification opens. What is special about a type stands in its row of notice-types. */
import type { QueryClient } from '@tanstack/react-query';

import { buildRoute, Routes, withQuery } from '@/constants/routes';
import {
  accountProfilesQuery,
  hasCustomerProfile,
} from '@/services/account/account-profiles.service';
import { sideInUse, type Side } from '@/services/account/profile-switch.store';
import { bookingQuery, hasBookedQuery } from '@/services/bookings/booking.cache';
import {
  noticeType,
  sideToldOf,
  type Opens,
  type PushData,
} from '@/services/notifications/notice-types';
import { useAuthStore } from '@/services/session/auth.store';
import type { User } from '@/services/session/signed-in-user';
import { isFilled } from '@/utils/records';
import { withinTime } from '@/utils/time-limit';

type Role = Side | 'staff';

/** Whoever tapped a notice waits no longer to be told whose it is. */
const LONGEST_LOOK_MS = 4000;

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
  role: Side,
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

/** By the booking that a notice names. Null where it names none, or it can't be read. */
async function sideOfBooking(
  queryClient: QueryClient,
  { bookingId }: PushData,
  userId: string,
): Promise<Side | null> {
  if (!isFilled(bookingId)) return null;
  const query = { ...bookingQuery(bookingId), retry: false };
  const booking = await queryClient.fetchQuery(query).catch(() => null);
  if (booking?.customerId !== userId) return booking && 'provider';
  // Its page lets them in without asking once more, which may fail.
  queryClient.setQueryData(hasBookedQuery.queryKey, true);
  return 'customer';
}

/** The side that a notice is for. Only Service Providers may have another one. Null where the service has to say and doesn't. */
async function sideOfNotice(
  queryClient: QueryClient,
  type: string,
  data: PushData,
  user: User,
): Promise<Side | null> {
  if (user.role !== 'provider') return 'customer';
  const toldTo = sideToldOf(type);
  if (toldTo === 'provider') return toldTo;
  const profiles = await queryClient
    .ensureQueryData(accountProfilesQuery(user.id))
    .catch(() => null);
  if (hasCustomerProfile(profiles, user) !== false)
    return toldTo ?? sideOfBooking(queryClient, data, user.id);
  // It may still be about what they booked before they were approved as a Service Provider.
  const isOwnPlan = toldTo === 'customer' && isFilled(data.recurringBookingId);
  return (await sideOfBooking(queryClient, data, user.id)) ?? (isOwnPlan ? toldTo : 'provider');
}

/**
 * The same for whoever is signed in. For somebody with both profiles it may be a screen of the other side, and it may take a
 * moment: the service is asked whose booking it is.
 */
export async function notificationRouteFor(
  queryClient: QueryClient,
  type: string,
  data: PushData,
): Promise<string | null> {
  const { user } = useAuthStore.getState();
  if (user?.role === 'provider_staff') return resolveStaffNotificationRoute(type, data);
  const routes = {
    customer: resolveNotificationRoute(type, data, 'customer'),
    provider: resolveNotificationRoute(type, data, 'provider'),
  };
  if (!user || routes.customer === routes.provider) return routes.customer;
  const found = await withinTime(
    sideOfNotice(queryClient, type, data, user),
    LONGEST_LOOK_MS,
    null,
  );
  // Somebody else may have signed in meanwhile.
  if (useAuthStore.getState().user?.id !== user.id) return null;
  const side = found ?? sideToldOf(type);
  if (side) return routes[side];
  return routes[sideInUse() ?? 'customer'] ?? routes.customer ?? routes.provider;
}
