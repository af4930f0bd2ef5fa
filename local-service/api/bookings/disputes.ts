import { z } from 'zod';

import type { DisputeCase } from '@/services/bookings/booking.types';

import { answerDispute, disputesOf, openDispute } from '../../disputes';
import { type Call, notFound, paged, Refusal, type Routes } from '../../routes';
import { bookingOf, ownRequest } from '../requests';

/** The case named in the path, for the two whom it concerns. */
function disputeOf(call: Call): DisputeCase {
  const dispute = call.world.disputes.find(({ id }) => id === call.params.id);
  if (!dispute) throw notFound('Case');
  bookingOf(call, dispute.bookingId);
  return dispute;
}

export const disputeRoutes: Routes = {
  'POST /disputes': (call) => {
    const asked = call.read(
      z.object({
        bookingId: z.string(),
        type: z.enum([
          'no_show',
          'incomplete',
          'substandard',
          'damage',
          'theft',
          'overcharge',
          'other',
        ]),
        description: z.string().min(1),
        evidenceUrls: z.array(z.object({ url: z.string(), type: z.string() })).optional(),
      }),
    );
    const booking = ownRequest(call, asked.bookingId);
    return { status: 201, data: openDispute(call.world, booking, asked) };
  },

  'GET /disputes/my': (call) => {
    const { bookingId } = call.query;
    const mine = disputesOf(call.world, call.account()).filter(
      (dispute) => !bookingId || dispute.bookingId === bookingId,
    );
    return paged(mine, call);
  },

  'GET /disputes/:id': (call) => ({ data: disputeOf(call) }),

  'POST /disputes/:id/provider-response': (call) => {
    const dispute = disputeOf(call);
    if (bookingOf(call, dispute.bookingId).providerUserId !== call.account().id)
      throw notFound('Case');
    const { response } = call.read(
      z.object({ response: z.string().trim().min(20).max(2000), action: z.literal('contest') }),
    );
    if (dispute.providerRespondedAt || dispute.status === 'resolved')
      throw new Refusal(409, 'DISPUTE_ANSWERED', 'This claim was answered already.');
    answerDispute(call.world, dispute, response);
    return { data: dispute };
  },
};
