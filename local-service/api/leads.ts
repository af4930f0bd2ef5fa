import type { ProviderJobRequest } from '@/services/requests/job-request.types';

import { type BookingRecord, isOpenRequest, tellBoth } from '../bookings';
import { findService, intakeFields } from '../catalogue';
import type { ProviderRecord } from '../providers';
import { awayFrom, invitationOf, view } from '../quotes';
import { type Call, notFound, pageOf, type Routes } from '../routes';
import { displayStatus, needOpen, ownQuotes } from './quotes/provider-quotes';
import { fairnessOf, selfOf } from './provider-profile/provider-self';

/** Open requests that this Service Provider was asked about and has not answered. */
function leadsOf(call: Call, provider: ProviderRecord): BookingRecord[] {
  if (provider.status !== 'active') return [];
  const quoted = new Set(ownQuotes(call, provider).map((quote) => quote.bookingId));
  return [...call.world.bookings.values()]
    .filter((booking) => {
      const invitation = invitationOf(provider, booking);
      return (
        isOpenRequest(booking) && invitation && !invitation.passedAt && !quoted.has(booking.id)
      );
    })
    .reverse();
}

function leadOf(call: Call, provider: ProviderRecord, booking: BookingRecord): ProviderJobRequest {
  const media = booking.mediaIds.flatMap((id) => call.world.media.get(id) ?? []);
  const count = (kind: string) => media.filter((item) => item.kind === kind).length;
  return {
    id: booking.id,
    categoryId: booking.categoryId,
    serviceName: booking.serviceName,
    categoryName: booking.categoryName,
    description: booking.description,
    city: booking.city,
    barangay: booking.barangay,
    distanceKm: awayFrom(provider, booking),
    budgetMin: booking.budgetMin ?? null,
    budgetMax: booking.budgetMax ?? null,
    budgetUnknown: booking.budgetUnknown ?? false,
    urgency: booking.urgency,
    preferredDate: booking.preferredDate ?? null,
    preferredWindow: booking.preferredWindow,
    createdAt: booking.createdAt,
    viewedAt: invitationOf(provider, booking)?.viewedAt ?? null,
    jobPhotos: booking.jobPhotos,
    mediaCounts: { photo: count('photo'), video: count('video'), voice: count('voice') },
    customerDeclines: call.world.quotes
      .filter((quote) => quote.bookingId === booking.id && quote.status === 'declined')
      .map((quote) => ({ reason: quote.declineReason, amount: quote.quotedPrice })),
  };
}

export const leadRoutes: Routes = {
  // Answered without the envelope.
  'GET /providers/me/job-requests': (call) => {
    const provider = selfOf(call);
    const { items, meta } = pageOf(leadsOf(call, provider), call.query, 50);
    const { total, page, pageSize } = meta;
    return {
      bare: {
        requests: items.map((booking) => leadOf(call, provider, booking)),
        total,
        page,
        pageSize,
      },
    };
  },

  'GET /providers/me/job-requests/summary': (call) => {
    const provider = selfOf(call);
    const leads = leadsOf(call, provider);
    return {
      data: {
        openCount: leads.length,
        unseenCount: leads.filter((booking) => !invitationOf(provider, booking)?.viewedAt).length,
        quotesWaitingCount: ownQuotes(call, provider).filter(
          (quote) => displayStatus(call, quote) === 'waiting',
        ).length,
        isAvailable: provider.isAvailable,
        dispatchFairness: fairnessOf(call, provider),
      },
    };
  },

  'GET /providers/me/job-requests/:id': (call) => {
    const provider = selfOf(call);
    const booking = call.world.bookings.get(call.params.id ?? '');
    if (!booking || !invitationOf(provider, booking)) throw notFound('Request');
    const quote = ownQuotes(call, provider).find((item) => item.bookingId === booking.id);
    if (!quote) needOpen(booking);
    // The first answer still says that nobody has opened it.
    const lead = leadOf(call, provider, booking);
    view(call.world, booking, provider);
    const service = findService(call.world.catalogue, booking.subcategoryId);
    const questions = service ? intakeFields(service) : [];
    return {
      data: {
        ...lead,
        subcategoryId: booking.subcategoryId,
        customerName: booking.customerName?.split(' ')[0],
        intakeQuestions: questions
          .filter(({ fieldKey }) => booking.intakeAnswers?.[fieldKey] !== undefined)
          .map(({ fieldKey, label, unit }) => ({
            key: fieldKey,
            label,
            unit,
            value: booking.intakeAnswers?.[fieldKey],
          })),
        myQuote: quote ? { ...quote, displayStatus: displayStatus(call, quote) } : null,
      },
    };
  },

  'POST /providers/me/job-requests/:id/pass': (call) => {
    const booking = call.world.bookings.get(call.params.id ?? '');
    const invitation = booking && invitationOf(selfOf(call), booking);
    if (!booking || !invitation) throw notFound('Request');
    invitation.passedAt = new Date().toISOString();
    tellBoth(call.world, booking);
    return { data: null };
  },
};
