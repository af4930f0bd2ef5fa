import { getChangeOrders, respondToChangeOrder } from '@/services/bookings/booking.service';
import type { ChangeOrder } from '@/services/bookings/booking.types';
import { sendOrFind } from '@/services/http/send-or-find';

const isAnswered = ({ status }: ChangeOrder, approved: boolean): boolean =>
  approved ? status === 'approved' || status === 'paid' : status === 'declined';

/** The customer's yes or no to extra work, given once, however often its answer is lost. */
export const answerExtraWork = (
  { id, bookingId }: ChangeOrder,
  approved: boolean,
): Promise<ChangeOrder> =>
  sendOrFind<ChangeOrder, ChangeOrder>({
    what: `${approved ? 'approve' : 'decline'} extra work ${id}`,
    send: () => respondToChangeOrder(id, approved),
    find: async () => {
      const order = (await getChangeOrders(bookingId)).find((one) => one.id === id);
      return order && isAnswered(order, approved)
        ? { ...order, paymentRequired: order.status === 'approved' }
        : null;
    },
  });
