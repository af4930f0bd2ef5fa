import { isServiceSlug } from '@/utils/public-slug-rules';
import { isFilled } from '@/utils/records';

/** Every path of the app, by area. A path is built from here with buildRoute, nowhere by hand. */
export const Routes = {
  ROOT: '/',
  REQUEST: '/request',
  LEGAL: '/legal',
  PAYMENT_RETURN: '/payment/return',
  CALL: '/call/[callId]',
  TABS: {
    HOME: '/(tabs)/home',
    BOOKINGS: '/(tabs)/bookings',
    PROFILE: '/(tabs)/profile',
    WALLET: '/(tabs)/wallet',
  },
  PROVIDER_TABS: {
    DASHBOARD: '/(provider-tabs)/dashboard',
    JOBS: '/(provider-tabs)/jobs',
    EARNINGS: '/(provider-tabs)/earnings',
    PROVIDER_PROFILE: '/(provider-tabs)/provider-profile',
    REQUESTS: '/(provider-tabs)/requests',
  },
  AUTH: {
    SPLASH: '/',
    ONBOARDING: '/onboarding',
    LOGIN: '/auth/login',
    REGISTER: '/auth/register',
    OTP_VERIFY: '/auth/otp-verify',
    EMAIL_VERIFY: '/auth/email-verify',
    CREATE_ACCOUNT: '/auth/create-account',
    NAME: '/auth/name',
    SOCIAL_DONE: '/auth/social-done',
    LINK_EXISTING: '/auth/link-existing',
    CANT_GET_IN: '/auth/cant-get-in',
    PROVE: '/auth/prove',
    PROVE_CODE: '/auth/prove-code',
    NEW_PASSWORD: '/auth/new-password',
    CHANGE_PHONE: '/account/change-phone',
    CHANGE_EMAIL: '/account/change-email',
    SIGN_IN_METHODS: '/account/sign-in-methods',
  },
  CUSTOMER: {
    SEARCH: '/customer/search',
    SERVICES: '/customer/services',
    CATEGORY: '/customer/category/[id]',
    BOOKING_FORM: '/customer/booking/form',
    CHECKOUT: '/customer/booking/checkout',
    BOOKING_CONFIRM: '/customer/booking/confirm',
    BOOKING_DETAIL: '/customer/booking/[id]',
    BOOKING_CONFIGURE: '/customer/booking/configure',
    BOOKING_JOB_REQUEST: '/customer/booking/job-request',
    BOOKING_QUOTES: '/customer/booking/quotes',
    BOOKING_TRACKER: '/customer/booking/tracker',
    BOOKING_COMPLETE: '/customer/booking/complete',
    BOOKING_MAKE_RECURRING: '/customer/booking/make-recurring',
    BOOKING_PAY: '/customer/booking/pay',
    BOOKING_PAYMENT_FAILED: '/customer/booking/payment-failed',
    BOOKING_PHOTOS: '/customer/booking/photos',
    BOOKING_REVIEW: '/customer/booking/review',
    BOOKING_TIP: '/customer/booking/tip',
    BOOKING_DISPUTE: '/customer/booking/dispute',
    BOOKING_CHANGE_ORDER: '/customer/booking/change-order',
    BOOKING_REQUEST_STATUS: '/customer/booking/request-status',
    BOOKING_CONFIRM_QUOTE: '/customer/booking/confirm-quote',
    DISPUTES: '/customer/disputes',
    DISPUTE_DETAIL: '/customer/dispute/[id]',
    CHAT: '/customer/chat/[id]',
    MESSAGES: '/(tabs)/messages',
    WALLET: '/customer/wallet-topup',
    SETTINGS: '/customer/notification-settings',
    NOTIFICATIONS: '/customer/notifications',
    PROVIDER_PROFILE: '/customer/provider/[id]',
    RECURRING_BOOKINGS: '/customer/recurring',
    RECURRING_DETAIL: '/customer/recurring/[id]',
    PROJECTS: '/customer/projects',
    PROJECT_DETAIL: '/customer/projects/[id]',
    PROJECT_NEW: '/customer/projects/new',
    SAFETY: '/customer/safety-and-support',
    SUKI_PROS: '/customer/suki-pros',
    ADDRESS_PICKER: '/customer/address-picker',
    ADDRESSES: '/customer/addresses',
    PAYMENT_METHODS: '/customer/payment-methods',
    REFERRAL: '/customer/referral',
    HELP: '/customer/help',
    TERMS: '/customer/terms',
    ACCOUNT_MANAGEMENT: '/customer/account-management',
    DATA_RIGHTS: '/customer/data-rights',
    EDIT_PROFILE: '/customer/edit-profile',
    BUSINESS_ACCOUNTS: '/customer/business',
    BUSINESS_ACCOUNT_DETAIL: '/customer/business/[id]',
    BUSINESS_INVOICE_DETAIL: '/customer/business/[id]/invoices/[invoiceId]',
  },
  PROVIDER: {
    JOB_DETAIL: '/provider/job/[id]',
    JOB_CONFIRM: '/provider/job/[id]/confirm',
    DISPUTES: '/provider/disputes',
    DISPUTE_DETAIL: '/provider/dispute/[id]',
    JOB_NAVIGATE: '/provider/job/[id]/navigate',
    CHAT: '/provider/chat/[id]',
    LEADS: '/provider/leads',
    JOB_COMPLETE: '/provider/job/[id]/complete',
    JOB_CHECKLIST: '/provider/job/[id]/checklist',
    JOB_PHOTOS: '/provider/job/[id]/photos',
    JOB_RECEIPT: '/provider/job/[id]/receipt',
    JOB_CHANGE_ORDER: '/provider/job/[id]/change-order',
    QUOTE_BUILDER: '/provider/job/[id]/quote',
    JOB_QUOTE: '/provider/job/[id]/quote',
    MESSAGES: '/provider/messages',
    MY_QUOTES: '/(provider-tabs)/requests?tab=quotes',
    ACTIVE_JOB: '/provider/job/active',
    SCHEDULE: '/provider/schedule',
    SETTINGS: '/provider/settings',
    REVIEWS: '/provider/reviews',
    SERVICE_AREA: '/provider/service-area',
    STANDARDS: '/provider/standards',
    AGREEMENT: '/provider/agreement',
    CLIENTS: '/provider/clients',
    CLIENT_DETAIL: '/provider/clients/[id]',
    REMINDERS: '/provider/reminders',
    QUOTE_TEMPLATES: '/provider/quote-templates',
    INSIGHTS: '/provider/insights',
    NOTIFICATIONS: '/provider/notifications',
    NOTIFICATION_SETTINGS: '/provider/notification-settings',
    SERVICES: '/provider/services',
    CALENDAR: '/provider/calendar',
    AVAILABILITY: '/provider/availability',
    PORTFOLIO: '/provider/portfolio',
    CERTIFICATIONS: '/provider/certifications',
    DOCUMENTS: '/provider/documents',
    READINESS: '/provider/readiness',
    PUBLIC_PROFILE: '/provider/public-profile',
    DATA_RIGHTS: '/provider/data-rights',
    TEAM: '/provider/team',
    PAYOUTS: '/provider/payouts',
    PAYOUT_SETTINGS: '/provider/payout-settings',
    PAYOUT_ACCOUNT_ADD: '/provider/payout-account-add',
    PAYOUT_LOCK: '/provider/payout-lock',
    SUKI_CUSTOMERS: '/provider/suki-customers',
    HELP: '/provider/help',
    TIER_PROGRESSION: '/provider/tier-progression',
    WITHDRAW: '/provider/withdraw',
    ACCOUNT_MANAGEMENT: '/provider/account-management',
  },
  SUPPORT: {
    INBOX: '/support',
    NEW: '/support/new',
    CHAT: '/support/chat',
    THREAD: '/support/[id]',
  },
  STAFF: {
    JOBS: '/staff/jobs',
    INVITES: '/staff/invites',
    NOTIFICATIONS: '/staff/notifications',
    JOB_DETAIL: '/staff/job/[id]',
    JOB_CHECKLIST: '/staff/job/[id]/checklist',
    JOB_COMPLETE: '/staff/job/[id]/complete',
  },
  PROVIDER_ONBOARDING: {
    ROLE_SELECT: '/provider-onboarding/role-select',
    CATEGORIES: '/provider-onboarding/categories',
    SERVICE_AREA: '/provider-onboarding/service-area',
    VETTING: '/provider-onboarding/vetting',
    DOCUMENTS: '/provider-onboarding/documents',
    SELFIE: '/provider-onboarding/selfie',
    TERMS: '/provider-onboarding/terms',
    REVIEW_PENDING: '/provider-onboarding/review-pending',
    IDENTITY_VERIFICATION: '/provider-onboarding/identity-verification',
    BACKGROUND_CHECK_STATUS: '/provider-onboarding/background-check-status',
  },
} as const;

/** Where each kind of user is at home. */
export const ROLE_HOMES: ReadonlyMap<string | null | undefined, string> = new Map([
  ['customer', Routes.TABS.HOME],
  ['provider', Routes.PROVIDER_TABS.DASHBOARD],
  ['provider_staff', Routes.STAFF.JOBS],
]);

/** Sign-in for people who want to work. */
export const PROVIDER_LOGIN = `${Routes.AUTH.LOGIN}?as=service-provider`;

type RouteParams = Readonly<Record<string, string | number | boolean>>;

/** Fills the parameters of a path of `Routes`. A missing one is a fault of the caller, never a half-built path. */
export function buildRoute(template: string, params: RouteParams = {}): string {
  let path = template;
  for (const [name, value] of Object.entries(params)) {
    path = path.replace(`[${name}]`, () => encodeURIComponent(String(value)));
  }
  const missing = path.match(/\[[A-Za-z]+\]/g);
  if (missing) {
    throw new Error(`buildRoute: template "${template}" missing params ${missing.join(', ')}`);
  }
  return path;
}

/** Adds a value to the query of a path; where there is none, the path stays as it is. */
export function withQuery(path: string, name: string, value: unknown): string {
  if (!isFilled(value)) return path;
  return `${path}${path.includes('?') ? '&' : '?'}${name}=${encodeURIComponent(value)}`;
}

/** A customer's booking; their bookings, where it isn't known which. */
export const customerBookingRoute = (id: string): string =>
  id ? buildRoute(Routes.CUSTOMER.BOOKING_DETAIL, { id }) : Routes.TABS.BOOKINGS;

export const requestStatusRoute = (bookingId: string) => ({
  pathname: Routes.CUSTOMER.BOOKING_REQUEST_STATUS,
  params: { bookingId },
});

/** The public request form, opened on a service when its slug is a valid one. */
export function requestRoute(serviceSlug?: unknown): string {
  if (typeof serviceSlug !== 'string') return Routes.REQUEST;
  const slug = serviceSlug.trim();
  return isServiceSlug(slug) ? `${Routes.REQUEST}?service=${slug}` : Routes.REQUEST;
}
