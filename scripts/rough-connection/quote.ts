/** A customer chooses one of the quotes on a request, and pays it from the wallet. */
import { SEEDED_ACCOUNTS } from '@/local-service/accounts';
import { walletOf } from '@/local-service/wallet';
import {
  type Chance,
  firstOf,
  HURRY,
  pause,
  type Road,
  roughen,
} from '@/scripts/rough-connection/road';
import { sendRequest } from '@/tests/browser/elsewhere';
import type { OpenedApp, Phone } from '@/tests/browser/harness';

const CALLS = [
  'POST /api/v1/bookings/:id/quotes/:quote/choose-and-pay',
  'GET /api/v1/bookings/:id',
  'GET /api/v1/bookings/:id/quotes',
  'GET /api/v1/bookings/:id/quotes/:quote/confirm-preview',
  'GET /api/v1/bookings/:id/request-status',
];
const MOST_TRIES = 25;
const LOOKING_ROUND_MS = 20_000 / HURRY;

/** The request of whoever walks at the moment. */
const requests = new WeakMap<OpenedApp, string>();

function paymentsFor(app: OpenedApp, requestId = requests.get(app)): number[] {
  return [...app.service.world.wallets.values()]
    .flatMap(({ entries }) => entries)
    .filter(({ type, bookingId }) => type === 'payment' && bookingId === requestId)
    .map(({ amount }) => -amount);
}
const isPaid = (app: OpenedApp) => paymentsFor(app).length > 0;

const openQuotes = (phone: Phone, requestId: string) =>
  phone.visit(`/customer/booking/quotes?bookingId=${requestId}`);

/** What the customer has in front of them. */
function standing({ page }: Phone) {
  const says = (text: string) => () => page.getByText(text).first().isVisible();
  const button = (name: RegExp) => page.getByRole('button', { name }).first();
  // It may go away between the two looks.
  const canPress = (name: RegExp) => async () =>
    (await button(name).isVisible()) &&
    (await button(name)
      .isEnabled({ timeout: 100 })
      .catch(() => false));
  return firstOf({
    paid: says('Booking confirmed'),
    booked: says('Your booking is confirmed'),
    unknown: says('We could not confirm this'),
    gone: says('Quote no longer available'),
    answered: says('No quote is waiting for your answer'),
    ready: canPress(/^See (\d+ quotes|your quote)$/),
    unread: canPress(/^(Retry loading|Try loading)/),
    confirm: canPress(/^Confirm and pay/),
    choose: canPress(/^Choose this quote/),
  });
}

/** Goes on until the app says that the booking is there, as somebody does who wants it. */
export async function choose(phone: Phone, requestId: string, chance: Chance): Promise<void> {
  await openQuotes(phone, requestId);
  const press = (name: RegExp) => phone.page.getByRole('button', { name }).first().click();
  for (let tries = 0; tries < MOST_TRIES; tries += 1) {
    const now = await standing(phone);
    if (now === 'paid' || now === 'booked') return;
    if (now === 'choose') await press(/^Choose this quote/);
    if (now === 'ready') await press(/^See (\d+ quotes|your quote)$/);
    if (now === 'unread') await press(/^(Retry loading|Try loading)/);
    if (now === 'unknown') await openQuotes(phone, requestId);
    if (now === 'gone') await press(/^See request status/);
    if (now === 'answered')
      await phone.page.getByRole('link', { name: 'See request status' }).click();
    if (now === 'confirm') {
      await press(/^Confirm and pay/);
      if (chance.in100(25)) {
        await pause(chance.upTo(700));
        await openQuotes(phone, requestId);
      }
    }
  }
  throw new Error('Never got to a booking');
}

export const road: Road = {
  settings: { firstQuoteDelayMs: 0, secondQuoteDelayMs: 0 },
  claims: {
    'Booking confirmed': isPaid,
    'Your booking is confirmed': isPaid,
    'Paid. Your booking is confirmed.': isPaid,
    'Nothing was charged': (app) => !isPaid(app),
  },
  walk: async (app, chance) => {
    const { world, control } = app.service;
    control.reset();
    const requestId = await sendRequest(app, 'cleaning');
    requests.set(app, requestId);
    walletOf(world, SEEDED_ACCOUNTS.customer.id).available = 5_000_000;

    roughen(app, chance, CALLS);
    await choose(app, requestId, chance);
    await pause(LOOKING_ROUND_MS);
    return () => {
      const payments = paymentsFor(app, requestId);
      const chosen = world.quotes.filter(
        ({ bookingId, status }) => bookingId === requestId && status === 'accepted',
      );
      const { sukiDiscount } = world.bookings.get(requestId) ?? {};
      const price = (chosen[0]?.quotedPrice ?? 0) - (sukiDiscount ?? 0);
      return [
        ...(payments.length === 1 ? [] : [`Paid ${payments.length} times`]),
        ...(chosen.length === 1 && price === payments[0]
          ? []
          : ['Paid something else than the quote']),
      ];
    };
  },
};
