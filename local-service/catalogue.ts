import type { IntakeField } from '@/services/bookings/booking.types';
import type { CatalogGroup, Category, Subcategory } from '@/services/catalogue/catalog.service';

import { idOf } from './ids';
import { CATEGORIES, GROUPS, type Price } from './seed/catalogue';

export type ServiceRecord = Subcategory & {
  slug: string;
  categoryId: string;
  categoryName: string;
  categorySlug: string;
};

export type CategoryRecord = Category & { words: string; subcategories: ServiceRecord[] };

export interface Catalogue {
  groups: CatalogGroup[];
  categories: CategoryRecord[];
}

const prices = (price: Price) => ({
  pricingType: price.kind,
  basePrice: price.kind === 'fixed' ? price.amount : null,
  ...(price.kind === 'hourly'
    ? { hourlyRate: price.amount, maxEstimatedHours: price.mostHours }
    : {}),
  ...(price.kind === 'per_unit' ? { unitPrice: price.amount, unitLabel: price.unit } : {}),
});

/** The seeded catalogue, and as many further services as a test of long lists wants. */
export function makeCatalogue(extraServices: number): Catalogue {
  const groups = Object.entries(GROUPS).map(([key, label], displayOrder) => ({
    id: idOf('group', key),
    label,
    displayOrder,
  }));
  const categories = CATEGORIES.map((seed): CategoryRecord => {
    const id = idOf('category', seed.slug);
    const own = { categoryId: id, categoryName: seed.name, categorySlug: seed.slug };
    return {
      id,
      name: seed.name,
      slug: seed.slug,
      customerLabel: seed.label,
      description: seed.about,
      showToCustomers: true,
      groupId: idOf('group', seed.group),
      words: seed.words,
      subcategories: seed.services.map((service) => ({
        id: idOf('service', seed.slug, service.slug),
        slug: service.slug,
        name: service.name,
        description: service.scope,
        ...prices(service.price),
        estimatedDurationMinutes: service.minutes,
        ...own,
      })),
    };
  });
  for (let number = 1; number <= extraServices; number += 1) {
    const category = categories[number % categories.length];
    category?.subcategories.push({
      id: idOf('extra service', String(number)),
      slug: `extra-${number}`,
      name: `${category.customerLabel} job ${number}`,
      description: 'One of many, to try long lists.',
      pricingType: 'fixed',
      basePrice: 30_000 + (number % 50) * 1_000,
      estimatedDurationMinutes: 60,
      categoryId: category.id,
      categoryName: category.name,
      categorySlug: category.slug,
    });
  }
  return { groups, categories };
}

export const servicesOf = ({ categories }: Catalogue): ServiceRecord[] =>
  categories.flatMap(({ subcategories }) => subcategories);

export const findService = (
  catalogue: Catalogue,
  id: string | null | undefined,
): ServiceRecord | null => servicesOf(catalogue).find((service) => service.id === id) ?? null;

/** By the half hour, and one hour at least. */
export const hourlyPrice = (rate: number, hours: number): number =>
  Math.round(rate * Math.max(1, Math.ceil(hours * 2) / 2));

/** What a job of this service usually costs, in centavos. */
export function usualPrice(service: ServiceRecord | null): number {
  if (service?.basePrice) return service.basePrice;
  if (service?.hourlyRate) return service.hourlyRate * 3;
  if (service?.unitPrice) return Math.max(50_000, service.unitPrice * 4);
  return 150_000;
}

const PLACE = { helpText: null, placeholder: null, unit: null, options: null };

/** The questions that customers answer about a service. */
export function intakeFields({
  id,
  categorySlug,
  pricingType,
  unitLabel,
}: ServiceRecord): IntakeField[] {
  const field = (fieldKey: string, rest: Omit<IntakeField, 'id' | 'fieldKey'>): IntakeField => ({
    ...PLACE,
    id: idOf('question', id, fieldKey),
    fieldKey,
    ...rest,
  });
  if (categorySlug === 'aircon') {
    return [
      field('units', {
        label: 'How many units?',
        fieldType: 'number',
        isRequired: true,
      }),
      field('type', {
        label: 'What type is it?',
        fieldType: 'choice',
        options: ['Window', 'Split', 'Cassette', 'Not sure'],
        isRequired: true,
      }),
      field('working', { label: 'Does it still cool?', fieldType: 'boolean', isRequired: false }),
      field('brand', {
        label: 'Brand and model',
        fieldType: 'text',
        placeholder: 'On the sticker at the side',
        isRequired: false,
      }),
    ];
  }
  if (categorySlug === 'cleaning') {
    return [
      field('bedrooms', { label: 'How many bedrooms?', fieldType: 'number', isRequired: true }),
      field('pets', { label: 'Are there pets at home?', fieldType: 'boolean', isRequired: false }),
    ];
  }
  if (pricingType === 'per_unit') {
    return [
      field('quantity', {
        label: 'How many?',
        helpText: 'A good guess is enough.',
        fieldType: 'number',
        unit: unitLabel ?? null,
        isRequired: false,
      }),
    ];
  }
  return [];
}

const normalise = (text: string) =>
  text
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();

/** Whether each word of the search begins a word of one of the texts. */
export function matches(search: string, ...texts: (string | null | undefined)[]): boolean {
  const words = normalise(texts.filter(Boolean).join(' ')).split(' ');
  return normalise(search)
    .split(' ')
    .every((part) => words.some((word) => word.startsWith(part)));
}
