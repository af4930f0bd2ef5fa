import { randomUUID } from 'node:crypto';
import { z } from 'zod';

import type { ProviderSelf, ProviderService } from '@/services/provider-self.types';

import { isNew, type ProviderRecord, ratingOf, shownPortfolio } from '../providers';
import { notFound, pageOf, Refusal, type Routes } from '../routes';
import { COMMISSION_BASIS_POINTS } from '../wallet';
import { selfOf } from './leads';
import { bookingOf } from './requests';

const MOST_SERVICES = 10;

const Day = z.object({
  dayOfWeek: z.number().int().min(0).max(6),
  isAvailable: z.boolean(),
  startTime: z.string(),
  endTime: z.string(),
});
const Override = z.object({
  overrideDate: z.string(),
  isAvailable: z.boolean(),
  startTime: z.string().optional(),
  endTime: z.string().optional(),
  reason: z.string().optional(),
});
const CertificationBody = z.object({
  name: z.string().min(1),
  issuingBody: z.string().optional(),
  certificateNumber: z.string().nullable(),
  issuedDate: z.string().nullable(),
  expiryDate: z.string().nullable(),
  certificateUrl: z.string().optional(),
});

const servicesOf = (provider: ProviderRecord): ProviderService[] =>
  provider.categories.map((category) => ({
    id: category.id,
    categoryId: category.id,
    categoryName: category.name,
    categoryState: 'open',
    jobTypeActive: true,
    approvalState: 'approved',
  }));

/** Takes one item out of a list, or says that it isn't there. */
function remove<T extends { id: string }>(list: T[], id: string | undefined, what: string) {
  const index = list.findIndex((item) => item.id === id);
  if (index === -1) throw notFound(what);
  list.splice(index, 1);
  return { data: null };
}

export const providerSelfRoutes: Routes = {
  'GET /providers/me': (call) => {
    const provider = selfOf(call);
    const data: ProviderSelf = {
      status: 'active',
      businessName: provider.businessName,
      tier: 'verified',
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
      requestReadiness: { canReceive: true, blockers: [] },
      agreement: { version: '2026-05', acceptedAt: '2026-05-04T02:00:00.000Z' },
      bio: provider.bio,
      yearsExperience: provider.yearsExperience,
      serviceRadiusKm: 15,
      latitude: provider.latitude,
      schedule: provider.schedule,
      portfolio: shownPortfolio(provider, call.origin),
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
    if (yearsExperience !== undefined) provider.yearsExperience = yearsExperience ?? 0;
    return { data: { bio: provider.bio, yearsExperience: provider.yearsExperience } };
  },

  'GET /providers/me/account-state': (call) => {
    selfOf(call);
    return { data: { state: 'active', reason: null } };
  },

  'GET /providers/me/services': (call) => ({ data: servicesOf(selfOf(call)) }),

  'GET /providers/me/services/context': (call) => {
    selfOf(call);
    const data = {
      accountStatus: 'active',
      approvalRequired: false,
      closedCategoryIds: [],
      homeAreaName: 'Metro Cebu',
    };
    return { data };
  },

  'POST /providers/me/services': (call) => {
    const provider = selfOf(call);
    const asked = call.read(
      z.object({ categoryId: z.string().optional(), subcategoryId: z.string().optional() }),
    );
    const category = call.world.catalogue.categories.find(
      (item) =>
        item.id === asked.categoryId ||
        item.subcategories.some((service) => service.id === asked.subcategoryId),
    );
    if (!category) throw notFound('Service');
    if (provider.categories.length >= MOST_SERVICES) {
      throw new Refusal(409, 'TOO_MANY_SERVICES', `You can offer up to ${MOST_SERVICES} services.`);
    }
    if (!provider.categories.includes(category)) provider.categories.push(category);
    return { data: servicesOf(provider).find((service) => service.id === category.id) };
  },

  'DELETE /providers/me/services/by-id/:id': (call) =>
    remove(selfOf(call).categories, call.params.id, 'Service'),

  'GET /providers/me/reviews': (call) => {
    const provider = selfOf(call);
    const { items, meta } = pageOf(provider.reviews, call.query, 15);
    const { page, total, totalPages } = meta;
    return {
      data: items.map((review) => ({ ...review, canRespond: review.providerResponse === null })),
      summary: { totalReviews: total, overall: ratingOf(provider), isNew: isNew(provider) },
      pagination: { page, total, totalPages },
    };
  },

  'POST /reviews/:id/response': (call) => {
    const review = selfOf(call).reviews.find((item) => item.id === call.params.id);
    if (!review) throw notFound('Review');
    review.providerResponse = call.read(z.object({ response: z.string().trim().min(1) })).response;
    return { data: null };
  },

  'GET /providers/me/schedule': (call) => ({ data: selfOf(call).schedule }),

  'PUT /providers/me/schedule': (call) => {
    const provider = selfOf(call);
    provider.schedule = call.read(z.object({ schedule: z.array(Day).length(7) })).schedule;
    return { data: provider.schedule };
  },

  'GET /providers/me/availability/overrides': (call) => {
    const { from = '', to = '9999' } = call.query;
    const { overrides } = selfOf(call);
    return {
      data: overrides.filter(({ overrideDate }) => overrideDate >= from && overrideDate <= to),
    };
  },

  'POST /providers/me/availability/overrides': (call) => {
    const override = { id: randomUUID(), ...call.read(Override) };
    selfOf(call).overrides.push(override);
    return { status: 201, data: override };
  },

  'DELETE /providers/me/availability/overrides/:id': (call) =>
    remove(selfOf(call).overrides, call.params.id, 'Day'),

  'GET /providers/me/calendar': (call) => {
    const provider = selfOf(call);
    const { from = '', to = '9999' } = call.query;
    const jobs = [...call.world.bookings.values()].filter((booking) => {
      const day = booking.scheduledAt?.slice(0, 10) ?? '';
      return booking.providerId === provider.id && day >= from && day <= to;
    });
    return {
      data: {
        jobs: jobs.map(
          ({
            id,
            status,
            scheduledAt,
            serviceName,
            customerName,
            address,
            servicePrice,
            totalAmount,
          }) => ({
            id,
            status,
            scheduledAt,
            serviceName,
            customerName,
            address,
            servicePrice,
            totalAmount,
          }),
        ),
        overrides: provider.overrides,
      },
    };
  },

  'GET /providers/me/portfolio': (call) => ({ data: shownPortfolio(selfOf(call), call.origin) }),

  'POST /providers/me/portfolio': (call) => {
    const { customerConsentConfirmed: _, ...item } = call.read(
      z.object({
        imageUrl: z.string().min(1),
        mediaType: z.enum(['photo', 'video']),
        durationSeconds: z.number().optional(),
        caption: z.string().optional(),
        customerConsentConfirmed: z.literal(true),
      }),
    );
    const stored = { id: randomUUID(), ...item };
    selfOf(call).portfolio.push(stored);
    return { status: 201, data: stored };
  },

  'PATCH /providers/me/portfolio/:id': (call) => {
    const item = selfOf(call).portfolio.find(({ id }) => id === call.params.id);
    if (!item) throw notFound('Photo');
    item.caption = call.read(z.object({ caption: z.string() })).caption;
    return { data: item };
  },

  'DELETE /providers/me/portfolio/:id': (call) =>
    remove(selfOf(call).portfolio, call.params.id, 'Photo'),

  'GET /providers/me/work-photos-status': (call) => ({
    data: { photoCount: selfOf(call).portfolio.length, minRequired: 3 },
  }),

  'GET /providers/me/certifications': (call) => ({ data: selfOf(call).certifications }),

  'POST /providers/me/certifications': (call) => {
    const { certificateUrl, ...body } = call.read(CertificationBody);
    const stored = {
      id: randomUUID(),
      ...body,
      isVerified: false,
      hasDocument: Boolean(certificateUrl),
    };
    selfOf(call).certifications.push(stored);
    return { status: 201, data: stored };
  },

  'PATCH /providers/me/certifications/:id': (call) => {
    const known = selfOf(call).certifications.find(({ id }) => id === call.params.id);
    if (!known) throw notFound('Certificate');
    const { certificateUrl, ...body } = call.read(CertificationBody);
    Object.assign(known, body, {
      hasDocument: known.hasDocument || Boolean(certificateUrl),
      isVerified: false,
    });
    return { data: known };
  },

  'DELETE /providers/me/certifications/:id': (call) =>
    remove(selfOf(call).certifications, call.params.id, 'Certificate'),

  'GET /providers/me/commission-preview': (call) => {
    const booking = bookingOf(call, call.query.bookingId);
    selfOf(call);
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

  // Nobody here has an application under way.
  'GET /providers/application-status': (call) => {
    call.account();
    return { data: null };
  },

  'GET /provider-invites/join-facts': () => ({
    data: {
      freeToJoin: true,
      monthlyFee: 0,
      commissionBasis: 'tier_rates',
      commissionPercent: { new: 15, verified: 12, pro: 10, elite: 8 },
      example: {
        jobCentavos: 100_000,
        commissionCentavos: 15_000,
        youKeepCentavos: 85_000,
        level: 'new',
      },
      autoConfirmHours: 24,
      payoutMethods: ['gcash', 'maya', 'bank'],
      paymentsOpen: true,
      documents: {
        required: ['A valid ID', 'A selfie'],
        optional: ['NBI clearance', 'Certificates'],
      },
    },
  }),

  'GET /provider-invites/open/:code': ({ params }) => ({
    data:
      params.code === 'P4H9T2'
        ? { valid: true, code: 'P4H9T2', firstName: 'Ramon' }
        : { valid: false },
  }),
};
