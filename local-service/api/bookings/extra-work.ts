import { randomUUID } from 'node:crypto';
import { z } from 'zod';

import type { BookingStatus, ChangeOrder } from '@/services/bookings/booking.types';

import { type BookingRecord, isPaid, notifyOf, tellBoth } from '../../bookings';
import { linesOf } from '../../quotes';
import { type Call, notFound, Refusal, type Routes } from '../../routes';
import { move, walletOf } from '../../wallet';
import { LineItems } from '../quotes/provider-quotes';
import { bookingOf } from '../requests';

const LIMITS = { minAmountCentavos: 100, maxAmountCentavos: 5_000_000 };

const UNDER_WAY: BookingStatus[] = ['paid', 'provider_en_route', 'provider_arrived', 'in_progress'];

const ordersOf = (call: Call, booking: BookingRecord) => {
  const { available } = walletOf(call.world, booking.customerId);
  return call.world.changeOrders
    .filter((order) => order.bookingId === booking.id)
    .map((order) => ({
      ...order,
      walletBalance: available,
      walletCovers: available >= (order.additionalTotal ?? 0),
    }));
};

function needUnderWay({ status }: BookingRecord): void {
  if (!UNDER_WAY.includes(status))
    throw new Refusal(409, 'CHANGE_ORDER_JOB_NOT_IN_PROGRESS', 'This job is over.');
}

/** The change order named in the path, for the customer who decides about it. */
function orderOf(
  call: Call,
  wanted: ChangeOrder['status'],
): { order: ChangeOrder; booking: BookingRecord } {
  const order = call.world.changeOrders.find((item) => item.id === call.params.id);
  const booking = order && bookingOf(call, order.bookingId);
  if (!order || booking?.customerId !== call.account().id) throw notFound('Extra work');
  if (order.status !== wanted)
    throw new Refusal(409, 'CHANGE_ORDER_DECIDED', 'This was decided already.');
  needUnderWay(booking);
  return { order, booking };
}

const isCovered = (call: Call, booking: BookingRecord, order: ChangeOrder) =>
  walletOf(call.world, booking.customerId).available >= (order.additionalTotal ?? 0);

export const extraWorkRoutes: Routes = {
  'GET /bookings/:id/change-order-limits': (call) => {
    bookingOf(call);
    return { data: LIMITS };
  },

  'GET /bookings/:id/change-orders': (call) => ({ data: ordersOf(call, bookingOf(call)) }),

  'POST /bookings/:id/change-orders': (call) => {
    const booking = bookingOf(call);
    if (booking.providerUserId !== call.account().id) throw notFound('Booking');
    if (!isPaid(booking))
      throw new Refusal(409, 'BOOKING_NOT_PAID', 'Extra work can be added once the job is paid.');
    needUnderWay(booking);
    const asked = call.read(
      z.object({
        description: z.string().min(1),
        additionalAmount: z.number().int().optional(),
        lineItems: LineItems.optional(),
        photos: z.array(z.string()).optional(),
      }),
    );
    const id = randomUUID();
    const lineItems = linesOf(id, asked.lineItems ?? []);
    const amount =
      asked.additionalAmount ?? lineItems.reduce((sum, line) => sum + (line.lineTotal ?? 0), 0);
    if (amount < LIMITS.minAmountCentavos || amount > LIMITS.maxAmountCentavos) {
      throw new Refusal(422, 'AMOUNT_OUT_OF_RANGE', 'Check the amount.');
    }
    const order: ChangeOrder = {
      id,
      bookingId: booking.id,
      status: 'pending',
      description: asked.description,
      lineItems,
      photos: asked.photos ?? [],
      additionalAmount: amount,
      additionalServiceFee: 0,
      additionalTotal: amount,
      paymentRequired: true,
      paymentStatus: 'unpaid',
      paymentDeferredAt: null,
      createdAt: new Date().toISOString(),
    };
    call.world.changeOrders.push(order);
    const told = { type: 'change_order_created', title: 'Extra work was added' };
    for (const accountId of [booking.customerId, booking.performerUserId])
      notifyOf(call.world, booking, accountId, told);
    return { status: 201, data: order };
  },

  'POST /bookings/change-orders/:id/respond': (call) => {
    const { order, booking } = orderOf(call, 'pending');
    const { approved } = call.read(z.object({ approved: z.boolean() }));
    if (approved && !isCovered(call, booking, order))
      throw new Refusal(409, 'CHANGE_ORDER_WALLET_SHORT', 'Your wallet does not cover this.');
    order.status = approved ? 'approved' : 'declined';
    notifyOf(call.world, booking, booking.providerUserId, {
      type: approved ? 'change_order_approved' : 'change_order_declined',
      title: `Extra work was ${order.status}`,
    });
    return { data: order };
  },

  'POST /bookings/change-orders/:id/pay-later': (call) => {
    const { order } = orderOf(call, 'approved');
    order.paymentDeferredAt = new Date().toISOString();
    return { data: order };
  },

  'POST /bookings/change-orders/:id/pay': (call) => {
    const { order, booking } = orderOf(call, 'approved');
    call.read(z.object({ paymentMethod: z.literal('wallet') }));
    const total = order.additionalTotal ?? 0;
    if (!isCovered(call, booking, order))
      throw new Refusal(409, 'WALLET_INSUFFICIENT', 'Your wallet does not cover this.');
    move(
      call.world,
      booking.customerId,
      { type: 'payment', kind: 'extra_work', amount: -total, description: 'Extra work' },
      booking,
    );
    order.status = 'paid';
    order.paymentStatus = 'paid';
    booking.totalAmount = (booking.totalAmount ?? 0) + total;
    booking.servicePrice = (booking.servicePrice ?? 0) + (order.additionalAmount ?? 0);
    tellBoth(call.world, booking);
    return { data: order };
  },
};
