import type { fakeService, ServiceAnswer } from '@/tests/support/fake-service';

const category = (id: string, slug: string, name: string, more: object = {}) => ({
  id,
  slug,
  name,
  ...more,
});

/** In the order of the catalogue. */
export const CATEGORIES = [
  category('c-air', 'aircon', 'Aircon Services', { customerLabel: 'Aircon', groupId: 'g-cool' }),
  category('c-clean', 'cleaning', 'Home Cleaning', { groupId: 'g-clean' }),
  category('c-pool', 'pool-cleaning', 'Pool Cleaning', { groupId: 'g-clean' }),
  category('c-tutor', 'tutoring', 'Tutoring'),
];

const SAVED_ADDRESS = {
  id: 'home',
  label: 'Home',
  fullAddress: '12 Gorordo Avenue',
  city: 'Cebu City',
  province: 'Cebu',
  latitude: 10.32,
  longitude: 123.9,
  isDefault: true,
};

type CatalogueAnswers = {
  categories?: object[];
  groups?: ServiceAnswer;
  closed?: string[];
  comingSoon?: string[];
  config?: object;
};

/** Answers what every catalogue screen of a customer reads. */
export function answerCatalogue(
  service: ReturnType<typeof fakeService>,
  {
    categories = CATEGORIES,
    groups = { data: [] },
    closed = [],
    comingSoon = [],
    config = {},
  }: CatalogueAnswers = {},
): void {
  service.on('GET', '/api/v1/config', { data: config });
  service.on('GET', '/api/v1/catalog', { data: categories });
  service.on('GET', '/api/v1/catalog/full', { data: [] });
  service.on('GET', '/api/v1/catalog/groups', groups);
  service.on('GET', '/api/v1/notifications', { data: [], meta: { unread: 0 } });
  service.on('GET', '/api/v1/addresses', { data: [SAVED_ADDRESS] });
  service.on('POST', '/api/v1/coverage/services', {
    data: { areaId: 'a1', closedCategoryIds: closed, comingSoonCategoryIds: comingSoon },
  });
}
