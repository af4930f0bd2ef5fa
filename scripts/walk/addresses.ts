/*
 * Lists, for each kind of user, the addresses a walk through the app should open, and puts the
 * local service's world into the state that some of those screens need. `doorsOf` joins the plain
 * routes a walker may open with the doors in `ABOUT_SOMETHING`. A door is a string, a function
 * that first changes the world and then returns its address, or a start with presses. The walk
 * calls `startAnew` before it runs such a function and opens the phone only afterwards, so the
 * screen loads with the prepared state.
 */
import { SEEDED_ACCOUNTS } from '@/local-service/accounts';
import { idOf } from '@/local-service/ids';
import { workOf } from '@/local-service/job-work';
import type { BookingStatus } from '@/services/bookings/booking.types';
import { elsewhere, sendRequest } from '@/tests/browser/elsewhere';
import type { AccountName, OpenedApp } from '@/tests/browser/harness';
import { APP_ROUTES } from '@/tests/support/app-routes';

/** The roles' own homes; a visitor's is where everybody without an account begins. */
export const HOMES = {
  visitor: '/auth/login',
  customer: '/home',
  provider: '/dashboard',
  staff: '/staff/jobs',
  both: '/dashboard',
} as const satisfies Partial<Record<AccountName | 'visitor', string>>;
/**
 * Follows the keys of `HOMES`, over which the walk's main loop also runs. A new home therefore
 * adds a walker, and the type of `OWN` then demands a pattern for it.
 */
export type Walker = keyof typeof HOMES;

/** Screens that no control leads to: links and notifications open them, or the app itself; some only lead on to another. */
export const OPENED_BY_LINK = new Set([
  '/',
  '/onboarding',
  '/join/[token]',
  '/payment/return',
  '/request',
  '/auth/name',
  '/auth/social-done',
  '/auth/tester',
  '/waitlist/area-check',
  '/customer/projects',
  '/customer/booking/make-recurring',
  '/customer/booking/tracker',
  '/provider/calendar',
  '/provider/leads',
  '/provider/skills',
  '/provider/job/active',
  '/provider/payout-lock',
  '/support/new',
  '/provider-onboarding/identity-verification',
  '/provider-onboarding/background-check-status',
]);

/** Screens behind something that has to be typed, photographed or switched on first: the browser tests go there. */
export const BEHIND_A_FORM =
  /^\/(auth\/(create-account|email-verify|link-existing|new-password|otp-verify|prove-code)|customer\/(category|booking\/(configure|form|checkout|payment-failed))|provider-onboarding\/|provider\/payout-account-add)/;

/** An address, what makes the screen's subject first and gives its address, or presses that lead there from one. */
export type Door = string | Make | Way;
/**
 * Runs when the door is opened, not when the list is built, because ids and states have to come
 * from the world as it is after the reset.
 */
type Make = (app: OpenedApp) => string | Promise<string>;
/**
 * Each press must equal a control's `kind` exactly: its role, then its label with numbers replaced
 * by #, as in "button #, start a request".
 */
type Way = { from: string; presses: readonly string[] };

/**
 * Leaves out functions, which have no address until they have run.
 */
export const beginningOf = (door: string | Way) => (typeof door === 'string' ? door : door.from);

/**
 * The booking whose status `at` rewrites. `DONE` is only put into addresses, so nothing here
 * changes that job.
 */
const AIRCON = idOf('booking', 'aircon');
const DONE = idOf('booking', 'cleaning 0');
const customer = SEEDED_ACCOUNTS.customer.id;

/** The seeded job, as far as it has come; in the hands of the team member where they look at it. */
const at =
  (status: BookingStatus, address: string): Make =>
  ({ service: { world } }) => {
    // This is the object the world itself holds, so the assignments below take effect without
    // storing it again.
    const job = world.bookings.get(AIRCON);
    const member = world.memberships.find(({ status: state }) => state === 'approved');
    // Stops the door here, and the walk lists the error among its problems instead of judging a
    // screen without its job.
    if (!job) throw new Error('The seeded job is gone.');
    job.status = status;
    // An unpaid job must not keep payment details from a later stage, so these go back to null
    // together with the status.
    if (status === 'payment_pending')
      Object.assign(job, { paymentMethod: null, paymentIntentId: null, escrowStatus: null });
    // Goes by the address: "/staff/job/…" and "/staff/jobs" hand the job to the first approved
    // member, while customer and provider addresses leave the performer as it was.
    if (address.startsWith('/staff'))
      Object.assign(job, { performerStaffId: member?.id, performerUserId: member?.userId });
    return address;
  };

const withExtraWork =
  (address: string): Make =>
  async (app) => {
    // `at` only builds the function, and the second call runs it. The job is thus in progress
    // before the change order is posted.
    await at('in_progress', address)(app);
    // The provider asks for the extra work, while the doors that use this belong to the customer,
    // who looks at the result.
    const post = await elsewhere(app, 'provider');
    await post(`/bookings/${AIRCON}/change-orders`, {
      description: 'A new drain hose.',
      additionalAmount: 20_000,
    });
    return address;
  };

const withCheckedWork =
  (address: string): Make =>
  async (app) => {
    // Passing the address on matters: with one under "/staff", `at` also gives the job to the team
    // member.
    await at('in_progress', address)(app);
    const { world } = app.service;
    const job = world.bookings.get(AIRCON);
    const work = job && workOf(world, job);
    // Ticks every item and opens the list, so the walker meets finished work without pressing
    // through it.
    work?.checklist.forEach((item) => (item.completed = true));
    if (work) work.isChecklistOpen = true;
    return address;
  };

const JOB_STATES: readonly BookingStatus[] = [
  'payment_pending',
  'paid',
  'provider_en_route',
  'provider_arrived',
  'in_progress',
  'completed_by_provider',
  'confirmed',
  'disputed',
  'cancelled_by_customer',
];
/**
 * Gives one door for each of the nine states, and each starts from a reset world, so no state
 * carries over into the next.
 */
const inEveryState = (address: string) => JOB_STATES.map((status) => at(status, address));

/** A request that has just got its quotes. */
const withQuotes =
  (address: (id: string, quoteId: string) => string): Make =>
  async (app) => {
    const id = await sendRequest(app);
    const find = () => app.service.world.quotes.find(({ bookingId }) => bookingId === id);
    // Looks again every 100 ms, at most 50 times, so about five seconds. It stops at the first
    // quote and doesn't wait for others.
    for (let tries = 0; tries < 50 && !find(); tries += 1)
      await new Promise((resolve) => setTimeout(resolve, 100));
    return address(id, find()?.id ?? '');
  };

const openRequest: Make = ({ service }) => {
  // Skips the seeded customer's own requests, so the provider quotes on somebody else's.
  const isOpen = ({ status, customerId }: { status: string; customerId: string }) =>
    status === 'requested' && customerId !== customer;
  return `/provider/job/${[...service.world.bookings.values()].find(isOpen)?.id}/quote`;
};

const supportCase =
  (account: 'customer' | 'provider' | 'staff'): Make =>
  ({ service }) => {
    const cases = [...service.world.supportCases.values()];
    // Matches by account, so each walker opens a case of their own.
    return `/support/${cases.find((each) => each.accountId === SEEDED_ACCOUNTS[account].id)?.id}`;
  };
const dispute =
  (path: string): Make =>
  ({ service }) =>
    path + service.world.disputes[0]?.id;

/**
 * Plain strings may be opened in a world that an earlier door has changed, since the walk keeps
 * its phone for them. A screen that needs a certain state has to use a function such as `at`.
 * Walkers without an entry get only their bare routes.
 */
const ABOUT_SOMETHING: Partial<Record<Walker, readonly Door[]>> = {
  visitor: ['/request?service=aircon', '/waitlist/area-check?role=customer&service=aircon'],
  customer: [
    ...inEveryState(`/customer/booking/${AIRCON}`),
    `/customer/booking/${DONE}`,
    withQuotes((id) => `/customer/booking/${id}`),
    withQuotes((id) => `/customer/booking/request-status?bookingId=${id}`),
    withQuotes((id) => `/customer/booking/quotes?bookingId=${id}`),
    withQuotes((id, quote) => `/customer/booking/confirm-quote?bookingId=${id}&quoteId=${quote}`),
    withQuotes((id) => `/customer/chat/${id}`),
    at('payment_pending', `/customer/booking/pay?bookingId=${AIRCON}`),
    withExtraWork(`/customer/booking/${AIRCON}`),
    withExtraWork(`/customer/booking/change-order?bookingId=${AIRCON}`),
    at('provider_en_route', `/customer/chat/${AIRCON}`),
    at('completed_by_provider', `/customer/booking/complete?bookingId=${AIRCON}`),
    at('completed_by_provider', `/customer/booking/dispute?bookingId=${AIRCON}`),
    ...['tracker', 'photos', 'confirm', 'payment-failed'].map(
      (screen) => `/customer/booking/${screen}?bookingId=${AIRCON}`,
    ),
    ...['review', 'tip', 'make-recurring'].map(
      (screen) => `/customer/booking/${screen}?bookingId=${DONE}`,
    ),
    { from: '/home', presses: ['button #, start a request'] },
    '/customer/category/aircon',
    '/customer/search?q=aircon',
    ({ service }) => `/customer/provider/${service.world.providers[0]?.id}`,
    `/customer/chat/${AIRCON}`,
    dispute('/customer/dispute/'),
    ({ service }) => `/customer/recurring/${service.world.repeats[0]?.id}`,
    ({ service }) => `/customer/projects/${service.world.projects[0]?.id}`,
    ({ service }) => `/customer/business/${service.world.companies[0]?.id}`,
    ({ service: { world } }) =>
      `/customer/business/${world.companies[0]?.id}/invoices/${world.companies[0]?.statements[0]?.id}`,
    supportCase('customer'),
    `/support/chat?bookingId=${AIRCON}`,
    '/join/team-invite',
  ],
  provider: [
    withCheckedWork(`/provider/job/${AIRCON}`),
    ...inEveryState(`/provider/job/${AIRCON}`),
    openRequest,
    '/requests?tab=quotes',
    at('paid', `/provider/job/${AIRCON}/confirm`),
    at('provider_en_route', `/provider/job/${AIRCON}/navigate`),
    ...['checklist', 'complete', 'photos', 'change-order'].map((screen) =>
      at('in_progress', `/provider/job/${AIRCON}/${screen}`),
    ),
    at('paid_out', `/provider/job/${AIRCON}/receipt`),
    `/provider/chat/${AIRCON}`,
    dispute('/provider/dispute/'),
    `/provider/clients/${customer}`,
    supportCase('provider'),
  ],
  staff: [
    withCheckedWork(`/staff/job/${AIRCON}`),
    ...inEveryState(`/staff/job/${AIRCON}`),
    at('in_progress', `/staff/job/${AIRCON}/checklist`),
    at('in_progress', `/staff/job/${AIRCON}/complete`),
    at('paid', '/staff/jobs'),
    supportCase('staff'),
  ],
};

/** Anybody may be sent a link. */
const LINKED = /^\/(call|join|payment|request$|waitlist\/area-check)/;
/**
 * These match the beginning of a route, so the slash in "provider/" matters: it keeps
 * "/provider-onboarding" out of the provider's list.
 */
const OWN: Readonly<Record<Walker, RegExp>> = {
  visitor: /^\/(auth|legal|waitlist|onboarding|$)/,
  customer:
    /^\/(home|bookings|messages|wallet|profile|customer|account|support|provider-onboarding|waitlist\/mine|legal|staff\/invites)/,
  provider:
    /^\/(dashboard|requests|jobs|earnings|provider-profile|provider\/|account|support|waitlist\/mine)/,
  staff: /^\/(staff|account|support)/,
  both: /^\/(home|dashboard|profile|provider-profile|customer\/account|staff\/invites)/,
};

/** Everything that somebody may open: each screen bare, and those that are about something with it. */
export function doorsOf(walker: Walker): Door[] {
  // Placeholders are filled in below, so "/join/[token]" is opened as "/join/unknown", which shows
  // how a screen copes with an id that doesn't exist.
  const bare = APP_ROUTES.filter((route) => OWN[walker].test(route) || LINKED.test(route));
  return [
    ...bare.map((route) => route.replace(/\[\w+\]/g, 'unknown')),
    ...(ABOUT_SOMETHING[walker] ?? []),
  ];
}

/** As a person who has just come: whatever somebody did before is forgotten. */
export async function startAnew(app: OpenedApp): Promise<void> {
  // Has to come before a door's function runs, or it would wipe what that function has just set
  // up.
  await fetch(`${app.service.url}/control/reset`, { method: 'POST' });
}
