import { type BookingRecord, isCancelled } from '../../bookings';
import { type OfferRecord, takeJob } from '../../offers';
import type { ProviderRecord } from '../../providers';
import { type Call, notFound, Refusal, type Routes } from '../../routes';
import { selfOf } from '../provider-profile/provider-self';

/** The offer that the call names, while it can be answered. */
function openOffer(call: Call): {
  offer: OfferRecord;
  provider: ProviderRecord;
  booking: BookingRecord;
} {
  const provider = selfOf(call);
  const offer = call.world.offers.find(
    ({ id, providerId }) => id === call.params.id && providerId === provider.id,
  );
  const booking = offer && call.world.bookings.get(offer.bookingId);
  if (!offer || !booking) throw notFound('Offer');
  if (isCancelled(booking))
    throw new Refusal(409, 'OFFER_CLOSED', 'The customer cancelled this job.');
  if (offer.endsAt <= Date.now() || booking.providerId)
    throw new Refusal(409, 'OFFER_CLOSED', 'This job has gone to someone else.');
  return { offer, provider, booking };
}

/** How a Service Provider answers the offer of a single job. */
export const offerRoutes: Routes = {
  'POST /bookings/offers/:id/accept': (call) => {
    const { provider, booking } = openOffer(call);
    takeJob(call.world, booking, provider);
    return { data: { booking_id: booking.id } };
  },

  'POST /bookings/offers/:id/decline': (call) => {
    openOffer(call).offer.endsAt = Date.now();
    return { data: null };
  },
};
