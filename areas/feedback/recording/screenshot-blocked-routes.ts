import { isParameter } from '@/areas/feedback/recording/feedback-screen';
import { Routes } from '@/constants/routes';

const { AUTH, CUSTOMER, PROVIDER, PROVIDER_ONBOARDING } = Routes;

/** Chats, identity documents, sign-in and whatever has to do with payments: the consent notice rules out pictures of them. */
const SCREENSHOT_BLOCKED_ROUTES: readonly string[] = [
  CUSTOMER.MESSAGES,
  CUSTOMER.CHAT,
  PROVIDER.MESSAGES,
  PROVIDER.CHAT,
  PROVIDER_ONBOARDING.DOCUMENTS,
  PROVIDER_ONBOARDING.IDENTITY_VERIFICATION,
  PROVIDER_ONBOARDING.SELFIE,
  PROVIDER.CERTIFICATIONS,
  PROVIDER.DOCUMENTS,
  AUTH.CHANGE_PHONE,
  AUTH.CHANGE_EMAIL,
  CUSTOMER.PAYMENT_METHODS,
  CUSTOMER.CHECKOUT,
  CUSTOMER.BOOKING_CONFIRM_QUOTE,
  CUSTOMER.BOOKING_PAY,
  CUSTOMER.BOOKING_PAYMENT_FAILED,
  CUSTOMER.BOOKING_TIP,
  CUSTOMER.WALLET,
  PROVIDER.PAYOUT_SETTINGS,
  PROVIDER.PAYOUT_ACCOUNT_ADD,
  PROVIDER.PAYOUT_LOCK,
  PROVIDER.PAYOUTS,
  PROVIDER.WITHDRAW,
  Routes.PAYMENT_RETURN,
];

/** Passwords and codes. */
const SIGN_IN = /^\/auth(\/|$)/;

/** The same screen may come as "[id]", as "[bookingId]" or as ":id", and with a "/" at its end. */
const plainRoute = (route: string) => {
  const pieces = route.split('/').filter((piece) => piece !== '');
  return `/${pieces.map((piece) => (isParameter(piece) ? ':id' : piece)).join('/')}`;
};

const BLOCKED = new Set(SCREENSHOT_BLOCKED_ROUTES.map(plainRoute));

/** Takes the route as `routePatternFromSegments` writes it. A screen that nobody can name is blocked too. */
export function isScreenshotBlockedRoute(route: string | null | undefined): boolean {
  if (!route?.trim()) return true;
  const [path = ''] = route.split(/[?#]/);
  const plain = plainRoute(path.trim());
  return SIGN_IN.test(plain) || BLOCKED.has(plain);
}
