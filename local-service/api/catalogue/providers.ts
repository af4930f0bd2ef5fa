import { idOf } from '../../ids';
import { radiusOf } from '../../own-area';
import { isNew, photoOf, type ProviderRecord, ratingOf } from '../../providers';
import { notFound, pageOf, type Routes } from '../../routes';
import { badgeOf, checkedUntil } from '../../trust';
import type { World } from '../../world';

function providerOf(world: World, id: string | undefined): ProviderRecord {
  const provider = world.providers.find((item) => item.id === id);
  if (!provider) throw notFound('Service Provider');
  return provider;
}

function aggregateOf(provider: ProviderRecord) {
  const overall = ratingOf(provider);
  const near = (change: number) =>
    overall === 0 ? 0 : Math.min(5, Math.round((overall + change) * 10) / 10);
  return {
    overall,
    quality: near(0.1),
    punctuality: near(-0.2),
    professionalism: near(0.1),
    communication: near(0),
    value: near(-0.1),
    totalReviews: provider.reviews.length,
    ratingCount: provider.reviews.length,
    isNew: isNew(provider),
  };
}

export const providerRoutes: Routes = {
  'GET /providers/:id': ({ world, params }) => {
    const provider = providerOf(world, params.id);
    const { id } = provider;
    return {
      data: {
        id,
        userId: provider.userId,
        businessName: provider.businessName ?? '',
        name: provider.personName,
        avatarUrl: photoOf(world, provider),
        bio: provider.bio,
        rating: ratingOf(provider),
        ratingCount: provider.reviews.length,
        ratings: aggregateOf(provider),
        isNew: isNew(provider),
        trust: {
          badge: badgeOf(provider),
          idVerified: provider.status === 'active',
          nbiVerifiedUntil: checkedUntil(provider, 'nbi'),
          policeVerifiedUntil: checkedUntil(provider, 'police'),
        },
        usualReply: provider.usualReply,
        totalJobs: provider.jobsCompleted,
        yearsExperience: provider.yearsExperience,
        serviceRadiusKm: radiusOf(provider),
        sukiCount: Math.floor(provider.jobsCompleted / 12),
        city: provider.city,
        province: provider.province,
        schedule: provider.schedule.map((day) => ({
          ...day,
          id: idOf('hours', id, String(day.dayOfWeek)),
        })),
        services: provider.offers.map(({ id: offerId, category, jobType, leftOut }) => ({
          pricingType: 'quote',
          description: category.description,
          ...jobType,
          id: offerId,
          categoryId: category.id,
          categoryName: category.name,
          categorySlug: category.slug,
          customerLabel: category.customerLabel,
          subcategoryId: jobType?.id,
          subcategoryName: jobType?.name,
          allJobs: !jobType,
          excludedJobTypes: leftOut.map(({ name }) => name),
        })),
        portfolio: provider.portfolio,
        certifications: provider.certifications,
      },
    };
  },

  'GET /reviews/provider/:id': ({ world, params, query }) => {
    const provider = providerOf(world, params.id);
    const { items, meta } = pageOf(provider.reviews, query);
    return { data: items, aggregate: aggregateOf(provider), pagination: meta };
  },
};
