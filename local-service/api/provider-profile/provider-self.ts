import { z } from 'zod';

import type { ProviderSelf, ProviderService } from '@/services/provider/provider-self.types';
import type { DispatchFairness } from '@/services/requests/job-request.types';

import { applicantState } from '../../applications';
import { isPaid } from '../../bookings';
import { findService } from '../../catalogue';
import { levelOf } from '../../levels';
import { DAY_MS } from '../../manila';
import { radiusOf } from '../../own-area';
import { HOME_AREA, offeredService, offerOf } from '../../offered-services';
import { isNew, type ProviderRecord, ratingOf } from '../../providers';
import { requestReadiness } from '../../readiness';
import { type Call, notFound, pageOf, Refusal, removeFrom, type Routes } from '../../routes';
import { invitationOf } from '../../quotes';
import { CLOSED_CATEGORIES } from '../../seed/places';
import { COMMISSION_BASIS_POINTS } from '../../wallet';
import { bookingOf } from '../requests';

const MOST_SERVICES = 30;
/** From here on others are asked first. */
const MANY_JOBS = 5;

const Reply = z.object({ response: z.string().trim().min(20).max(500) });

/** The signed-in Service Provider. */
export function selfOf(call: Call): ProviderRecord {
  const { id } = call.account();
  const provider = call.world.providers.find((item) => item.userId === id);
  if (!provider) throw new Refusal(403, 'not_a_provider', 'This is for Service Providers.');
  return provider;
}

const servicesOf = (provider: ProviderRecord): ProviderService[] =>
  provider.offers.map((offer) => offeredService(provider, offer));

const isSince = (time: string | null | undefined, days: number) =>
  Date.parse(time ?? '') > Date.now() - days * DAY_MS;

function standingOf(provider: ProviderRecord, activeJobs: number) {
  if (!provider.isAvailable || !requestReadiness(provider).canReceive)
    return { fairnessStanding: 'paused', explanation: 'You get no new requests at the moment.' };
  return activeJobs >= MANY_JOBS
    ? {
        fairnessStanding: 'high_load',
        explanation: 'You have many jobs. Requests go to others first for now.',
      }
    : {
        fairnessStanding: 'balanced',
        explanation: 'Requests near you are shared out fairly.',
      };
}

/** How the requests nearby are shared out, from this Service Provider's side. */
export function fairnessOf({ world }: Call, provider: ProviderRecord): DispatchFairness {
  const bookings = [...world.bookings.values()];
  const jobs = bookings.filter((booking) => booking.providerId === provider.id && isPaid(booking));
  const active = jobs.filter(({ completedAt }) => !completedAt).length;
  const invites = bookings.filter(
    (booking) => invitationOf(provider, booking) && isSince(booking.roundOpenedAt, 1),
  );
  return {
    ...standingOf(provider, active),
    activeBookingsCount: active,
    recentJobs14dCount: jobs.filter(({ scheduledAt }) => isSince(scheduledAt, 14)).length,
    recentInvites24hCount: invites.length,
    foundingBoostActive: false,
  };
}

export const providerSelfRoutes: Routes = {
  'GET /providers/me': (call) => {
    const provider = selfOf(call);
    if (provider.accountState.state !== 'active')
      throw new Refusal(403, 'ACCOUNT_NOT_ACTIVE', 'Your account is not active.');
    const data: ProviderSelf = {
      status: provider.status,
      businessName: provider.businessName,
      tier: levelOf(provider),
      commissionRate: COMMISSION_BASIS_POINTS / 10_000,
      totalJobs: provider.jobsCompleted,
      rating: ratingOf(provider),
      isNew: isNew(provider),
      ratings: {
        overall: ratingOf(provider),
        totalReviews: provider.reviews.length,
        isNew: isNew(provider),
      },
      services: servicesOf(provider),
      requestReadiness: requestReadiness(provider),
      dispatchFairness: fairnessOf(call, provider),
      agreement: { version: 'spa-2026-11-11', acceptedAt: '2026-11-16T02:00:00.000Z' },
      bio: provider.bio,
      yearsExperience: provider.yearsExperience,
      serviceRadiusKm: radiusOf(provider),
      latitude: provider.latitude,
      schedule: provider.schedule,
      portfolio: provider.portfolio,
      certifications: provider.certifications,
    };
    return { data };
  },

  'PATCH /providers/me': (call) => {
    const provider = selfOf(call);
    const { bio, yearsExperience } = call.read(
      z.object({
        bio: z.string().optional(),
        yearsExperience: z.number().int().min(0).max(60).nullish(),
      }),
    );
    if (bio !== undefined) provider.bio = bio;
    if (yearsExperience !== undefined) provider.yearsExperience = yearsExperience;
    return { data: { bio: provider.bio, yearsExperience: provider.yearsExperience } };
  },

  'GET /providers/me/account-state': (call) => ({
    data: applicantState(call.world, call.account().id) ?? selfOf(call).accountState,
  }),

  'GET /providers/me/services': (call) => ({ data: servicesOf(selfOf(call)) }),

  'GET /providers/me/services/context': (call) => {
    const provider = selfOf(call);
    const data = {
      accountStatus: provider.status,
      approvalRequired: false,
      closedCategoryIds: call.world.catalogue.categories
        .filter(({ slug }) => CLOSED_CATEGORIES.includes(slug))
        .map(({ id }) => id),
      homeAreaName: HOME_AREA,
    };
    return { data };
  },

  'POST /providers/me/services': (call) => {
    const provider = selfOf(call);
    const asked = call.read(
      z.object({ categoryId: z.string().optional(), subcategoryId: z.string().optional() }),
    );
    const { categories } = call.world.catalogue;
    const jobType = findService(call.world.catalogue, asked.subcategoryId);
    const category = categories.find(({ id }) => id === (jobType?.categoryId ?? asked.categoryId));
    if (!category) throw notFound('Service');
    if (provider.offers.some((one) => one.category === category && one.jobType === jobType))
      throw new Refusal(409, 'SERVICE_EXISTS', 'You already offer this service.');
    if (provider.offers.length >= MOST_SERVICES)
      throw new Refusal(409, 'TOO_MANY_SERVICES', `You can offer up to ${MOST_SERVICES} services.`);
    const offer = offerOf(category, jobType);
    provider.offers.push(offer);
    return { status: 201, data: offeredService(provider, offer) };
  },

  'DELETE /providers/me/services/by-id/:id': (call) =>
    removeFrom(selfOf(call).offers, call.params.id, 'Service'),

  /** Takes the job type out, also of a category that is offered as a whole. */
  'DELETE /providers/me/services/:id': (call) => {
    const { offers } = selfOf(call);
    const jobType = findService(call.world.catalogue, call.params.id);
    if (!jobType) throw notFound('Service');
    const whole = offers.find((one) => !one.jobType && one.category.id === jobType.categoryId);
    if (whole && !whole.leftOut.includes(jobType)) whole.leftOut.push(jobType);
    const alone = offers.find((one) => one.jobType === jobType);
    return alone || !whole ? removeFrom(offers, alone?.id, 'Service') : { data: null };
  },

  'GET /providers/me/reviews': (call) => {
    const provider = selfOf(call);
    const { items, meta } = pageOf(provider.reviews, call.query, 15);
    return {
      data: items.map((review) => ({ ...review, canRespond: review.providerResponse === null })),
      summary: {
        totalReviews: meta.total,
        overall: meta.total === 0 ? null : ratingOf(provider),
        isNew: isNew(provider),
      },
      pagination: meta,
    };
  },

  'POST /reviews/:id/response': (call) => {
    const review = selfOf(call).reviews.find((item) => item.id === call.params.id);
    if (!review) throw notFound('Review');
    if (review.providerResponse)
      throw new Refusal(409, 'RESPONSE_EXISTS', 'You have already replied to this review.');
    review.providerResponse = call.read(Reply).response;
    return { data: null };
  },

  'GET /providers/me/commission-preview': (call) => {
    const provider = selfOf(call);
    const asked = call.world.bookings.get(call.query.bookingId ?? '');
    const booking =
      asked && invitationOf(provider, asked) ? asked : bookingOf(call, call.query.bookingId);
    return {
      data: {
        tier: 'verified',
        commissionRate: COMMISSION_BASIS_POINTS / 10_000,
        commissionRateBasisPoints: COMMISSION_BASIS_POINTS,
        processorFee: { status: 'none', centavos: 0 },
        extraWorkServicePriceCentavos: booking.servicePrice,
        isFixedForBooking: true,
      },
    };
  },
};
