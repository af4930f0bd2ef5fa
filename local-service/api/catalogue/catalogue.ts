import {
  type CategoryRecord,
  findService,
  intakeFields,
  matches,
  usualPrice,
} from '../../catalogue';
import { idOf } from '../../ids';
import { categoriesOf } from '../../offered-services';
import { displayName, isNew, photoOf, ratingOf } from '../../providers';
import { notFound, type Routes } from '../../routes';
import type { World } from '../../world';

const withoutServices = ({ subcategories: _, words: __, ...category }: CategoryRecord) => category;
const withServices = ({ words: _, ...category }: CategoryRecord) => category;

function serviceOf(world: World, id: string | undefined) {
  const service = findService(world.catalogue, id);
  if (!service) throw notFound('service');
  return service;
}

export const catalogueRoutes: Routes = {
  'GET /catalog': ({ world }) => ({ data: world.catalogue.categories.map(withoutServices) }),
  'GET /catalog/groups': ({ world }) => ({ data: world.catalogue.groups }),
  'GET /catalog/full': ({ world }) => ({ data: world.catalogue.categories.map(withServices) }),

  'GET /catalog/search': ({ world, query }) => {
    const search = (query.q ?? '').trim();
    // The extra services of a test of long lists come all at once.
    const limit = Math.max(Number(query.limit) || 30, world.settings.extraServices);
    const slugs = query.categories ? query.categories.split(',') : null;
    const minRating = Number(query.minRating) || 0;
    const open = world.catalogue.categories.filter((item) => !slugs || slugs.includes(item.slug));
    const found = (category: CategoryRecord) =>
      matches(search, category.name, category.customerLabel, category.words);
    const providers = world.providers.filter(
      (provider) =>
        (minRating === 0 || ratingOf(provider) >= minRating) &&
        categoriesOf(provider).some((category) => open.includes(category)) &&
        (matches(search, provider.businessName, provider.personName) ||
          categoriesOf(provider).some(found)),
    );
    return {
      data: {
        categories: open.filter(found).map(withoutServices),
        services: open
          .flatMap((category) =>
            category.subcategories.filter(
              (service) => found(category) || matches(search, service.name, category.name),
            ),
          )
          .slice(0, limit),
        providers: providers.slice(0, limit).map((provider) => ({
          id: provider.id,
          businessName: displayName(provider),
          avatarUrl: photoOf(world, provider),
          averageRating: ratingOf(provider),
          ratingCount: provider.reviews.length,
          totalReviews: provider.reviews.length,
          isNew: isNew(provider),
          city: provider.city,
        })),
      },
    };
  },

  'GET /catalog/subcategories/:id/intake-fields': ({ world, params }) => ({
    data: intakeFields(serviceOf(world, params.id)),
  }),

  'GET /catalog/subcategories/:id/bounds': ({ world, params }) => {
    const price = usualPrice(serviceOf(world, params.id));
    const round = (amount: number) => Math.round(amount / 5_000) * 5_000;
    return { data: { minCents: round(price * 0.8), maxCents: round(price * 1.6) } };
  },

  'GET /catalog/subcategory/:id/addons': ({ world, params }) => {
    const service = serviceOf(world, params.id);
    const addon = (name: string, price: number, description: string) => ({
      id: idOf('add-on', service.id, name),
      name,
      description,
      price,
    });
    return {
      data: service.basePrice
        ? [
            addon('Weekend or holiday', 15_000, 'When it can only be then.'),
            addon('Photos before and after', 5_000, 'Sent to you in the app.'),
          ]
        : [],
    };
  },

  'GET /catalog/:slug': ({ world, params }) => {
    const category = world.catalogue.categories.find(
      (item) => item.slug === params.slug || item.id === params.slug,
    );
    if (!category) throw notFound('Category');
    return { data: withServices(category) };
  },

  'GET /promotions/active': () => ({
    data: [
      {
        id: idOf('promotion', 'aircon'),
        title: 'Cool before summer',
        subtitle: 'Aircon cleaning from ₱600 this month.',
        badge: 'Offer',
        ctaText: 'See aircon services',
        ctaLink: '/customer/category/aircon',
      },
      {
        id: idOf('promotion', 'refer'),
        title: 'Invite a friend',
        subtitle: 'You both get ₱100 after their first job.',
        ctaText: 'Invite',
        ctaLink: '/customer/referral',
      },
    ],
  }),
};
