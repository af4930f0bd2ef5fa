import { z } from 'zod';

import { callAbout, isGoingOn, type PhoneCall, shownCall, whyNoCall } from '../../calls';
import { type Call, notFound, Refusal, type Routes } from '../../routes';

function bookingOf({ world, params }: Call) {
  const booking = world.bookings.get(params.id ?? '');
  if (!booking) throw notFound('Booking');
  return booking;
}

function callOf(call: Call): PhoneCall {
  const { id } = call.account();
  const found = call.world.calls.get(call.params.id ?? '');
  if (!found || ![found.callerId, found.calleeId].includes(id)) throw notFound('Call');
  return found;
}

/** Only who is called can answer or decline, and not once the call is over. */
function calledOf(call: Call): PhoneCall {
  const found = callOf(call);
  if (found.calleeId !== call.account().id) throw notFound('Call');
  if (!isGoingOn(found)) throw new Refusal(409, 'CALL_OVER', 'This call is over.');
  return found;
}

const shown = (call: Call, found: PhoneCall) => ({
  data: { call: shownCall(found, call.account().id) },
});

export const callRoutes: Routes = {
  'GET /bookings/:id/call-availability': (call) => {
    const reason = whyNoCall(call.world, bookingOf(call), call.account().id);
    return { data: { call: { available: !reason, ...(reason ? { reason } : {}) } } };
  },

  'POST /bookings/:id/calls': (call) => {
    call.read(z.object({ type: z.literal('voice') }));
    const { id } = call.account();
    const booking = bookingOf(call);
    if (whyNoCall(call.world, booking, id))
      throw new Refusal(409, 'CALL_NOT_AVAILABLE', 'You can’t call about this booking now.');
    return { status: 201, ...shown(call, callAbout(call.world, booking, id)) };
  },

  'GET /calls/:id': (call) => shown(call, callOf(call)),

  'POST /calls/:id/accept': (call) => {
    const found = calledOf(call);
    found.status = 'active';
    return shown(call, found);
  },

  'POST /calls/:id/decline': (call) => {
    const found = calledOf(call);
    found.status = 'declined';
    return shown(call, found);
  },

  'POST /calls/:id/end': (call) => {
    const found = callOf(call);
    if (!isGoingOn(found)) throw new Refusal(409, 'CALL_OVER', 'This call is over.');
    found.status = 'ended';
    return shown(call, found);
  },
};
