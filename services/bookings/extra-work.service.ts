import {
  createChangeOrder,
  getChangeOrders,
  payChangeOrder,
  respondToChangeOrder,
} from '@/services/bookings/booking.service';
import type { ChangeOrder, NewChangeOrder } from '@/services/bookings/booking.types';
import { type Arrival, sendOnce, sendOrCheck } from '@/services/http/send-once';
import { formatPHP, linesTotalCentavos } from '@/utils/money';
import { isSameValue } from '@/utils/same-value';

const isAnswered = ({ status }: ChangeOrder, approved: boolean): boolean =>
  approved ? status === 'approved' || status === 'paid' : status === 'declined';

/** The customer's yes or no to extra work. */
export const answerExtraWork = (
  { id, bookingId }: ChangeOrder,
  approved: boolean,
): Promise<ChangeOrder> =>
  sendOrCheck(
    () => respondToChangeOrder(id, approved),
    async () => {
      const order = (await getChangeOrders(bookingId)).find((one) => one.id === id);
      return order && isAnswered(order, approved)
        ? { ...order, paymentRequired: order.status === 'approved' }
        : null;
    },
  );

export const EXTRA_PRICE_CHANGED =
  'The price of this extra work has changed. Check it before you go on.';

/** The price is another one than the customer has read, and nothing was sent. */
export class ExtraPriceChangedError extends Error {
  override message = EXTRA_PRICE_CHANGED;
}

/** Takes the money for approved extra work from the wallet, once, and only the sum that the customer saw. */
export const payExtraWork = (seen: ChangeOrder): Promise<Arrival<ChangeOrder>> =>
  sendOnce({
    what: `pay extra work ${seen.id}`,
    send: () => payChangeOrder(seen.id, 'wallet'),
    held: async () => {
      const order = (await getChangeOrders(seen.bookingId)).find(({ id }) => id === seen.id);
      if (order?.status === 'paid') return [order];
      if (order && order.additionalTotal !== seen.additionalTotal)
        throw new ExtraPriceChangedError();
      return [];
    },
    isSingle: true,
  });

const amountOf = ({ lineItems, additionalAmount }: NewChangeOrder): number | undefined =>
  lineItems ? linesTotalCentavos(lineItems) : additionalAmount;

const isSameCharge = (held: ChangeOrder, sent: NewChangeOrder): boolean =>
  isSameValue(held.description, sent.description) && held.additionalAmount === amountOf(sent);

/**
 * Asks the customer for more money, once, however often the answer is lost. Whoever has corrected a charge meanwhile is told
 * when the first one did arrive: then nothing more goes out.
 */
export async function sendExtraCharge(
  jobId: string,
  charge: NewChangeOrder,
): Promise<ChangeOrder | null> {
  const { made, isEarlier } = await sendOnce({
    what: `extra charge on ${jobId}`,
    send: () => createChangeOrder(jobId, charge),
    held: () => getChangeOrders(jobId),
    mark: amountOf(charge),
    markOf: ({ additionalAmount }) => additionalAmount,
  });
  // The customer has turned that one down since, or let it pass: whoever asks now means another.
  if (isEarlier && (made?.status === 'declined' || made?.status === 'expired'))
    return sendExtraCharge(jobId, charge);
  if (isEarlier && made && !isSameCharge(made, charge))
    throw new Error(
      `Your earlier extra charge of ${formatPHP(made.additionalAmount ?? 0)} did reach the customer. This one wasn't sent.`,
    );
  return made;
}
