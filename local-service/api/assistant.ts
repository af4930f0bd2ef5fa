import { z } from 'zod';

import { answer, handOver, TOPICS } from '../assistant';
import { notFound, type Routes } from '../routes';

const AUDIENCE = z.enum(['customer', 'provider']);
const RECORD_ID = z.uuid().optional();

export const assistantRoutes: Routes = {
  'POST /support/chat/ask': (call) => {
    const { question, contextToken } = call.read(
      z.object({
        question: z.string().trim().min(2).max(250),
        contextToken: z.string().optional(),
        audience: AUDIENCE.optional(),
      }),
    );
    return { data: answer(call.world, call.account(), question, contextToken) };
  },

  'POST /support/chat/feedback': (call) => {
    call.account();
    call.read(
      z.object({
        answerId: z.string(),
        helpful: z.boolean(),
        reason: z.string().max(300).optional(),
        audience: AUDIENCE.optional(),
      }),
    );
    return { data: null };
  },

  'GET /support/chat/status': (call) => {
    call.account();
    return { data: { message: 'People answer from 7 AM to 10 PM, usually within 5 minutes.' } };
  },

  'GET /support/chat/topics': ({ account, query }) => {
    const { role } = account();
    const audience = AUDIENCE.catch(role === 'customer' ? 'customer' : 'provider').parse(
      query.audience,
    );
    return { data: { audience, topics: TOPICS[audience] } };
  },

  'POST /support/chat/handoff': (call) => {
    const request = call.read(
      z.object({
        bookingId: RECORD_ID,
        projectId: RECORD_ID,
        businessAccountId: RECORD_ID,
        requestId: z.uuid(),
        message: z.string().max(5000).optional(),
        contextToken: z.string().optional(),
        topic: z.string().optional(),
        audience: AUDIENCE,
      }),
    );
    if (request.bookingId && !call.world.bookings.has(request.bookingId)) throw notFound('Booking');
    const { id, ticket_number } = handOver(call.world, call.account(), request);
    return { status: 201, data: { id, ticket_number } };
  },
};
