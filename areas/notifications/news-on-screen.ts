import { buildRoute, Routes } from '@/constants/routes';
import { noticeType, type PushData } from '@/services/notifications/notice-types';
import { isFilled } from '@/utils/records';

type ScreenInFront = { pathname: string; params: Readonly<Record<string, unknown>> };

const { CUSTOMER, PROVIDER, STAFF } = Routes;

/** They show all that happens to a booking, but no messages and no counter-offers. */
const BOOKING_PAGES = [CUSTOMER.BOOKING_DETAIL, PROVIDER.JOB_DETAIL, STAFF.JOB_DETAIL];

function screensWith(type: string): readonly string[] {
  const { customer, provider } = noticeType(type);
  // Whoever has that page open may be writing a quote there.
  if (provider?.booking === PROVIDER.JOB_QUOTE) return [];
  const own = customer?.booking;
  if (own === CUSTOMER.CHAT) return [CUSTOMER.CHAT, PROVIDER.CHAT];
  // The booking's page has no prices of quotes, and the request's own doesn't say that one has changed.
  if (type === 'quote_updated') return [CUSTOMER.BOOKING_QUOTES];
  if (own === CUSTOMER.BOOKING_QUOTES)
    return [own, CUSTOMER.BOOKING_REQUEST_STATUS, ...BOOKING_PAGES];
  return own ? [own, ...BOOKING_PAGES] : BOOKING_PAGES;
}

/** Whether the screen in front shows what the notice tells. Other screens of the same booking don't. */
export function isNewsOnScreen(
  type: string,
  { bookingId, providerUserId }: PushData,
  { pathname, params }: ScreenInFront,
): boolean {
  if (!isFilled(bookingId)) return false;
  const isInFront = (screen: string) =>
    screen.includes('[id]')
      ? pathname === buildRoute(screen, { id: bookingId })
      : pathname === screen && params.bookingId === bookingId;
  if (!screensWith(type).some(isInFront)) return false;
  // The chats with several providers about one request are screens of their own.
  const { provider } = params;
  return !isFilled(providerUserId) || !isFilled(provider) || provider === providerUserId;
}
