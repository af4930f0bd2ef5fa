/** The groups of the services screen for a service that publishes none of its own. */
export const SERVICE_GROUPS: readonly { key: string; label: string; slugs: readonly string[] }[] = [
  {
    key: 'aircon-appliances',
    label: 'Aircon & appliances',
    slugs: [
      'aircon',
      'aircon-services',
      'air-conditioning',
      'appliance-repair',
      'appliance',
      'refrigerator-repair',
      'washing-machine-repair',
      'tv-repair',
      'computer-services',
      'phone-gadget-repair',
      'printer-repair',
    ],
  },
  {
    key: 'cleaning',
    label: 'Cleaning',
    slugs: [
      'cleaning',
      'pest-control',
      'pest',
      'laundry',
      'sofa-mattress-cleaning',
      'carpet-curtain-cleaning',
      'pressure-washing',
      'disinfection',
      'event-cleaning',
      'pool-cleaning',
    ],
  },
  {
    key: 'water-power',
    label: 'Water & power',
    slugs: ['plumbing', 'electrical', 'generator-pump-repair', 'cctv-smart-home'],
  },
  {
    key: 'home-repairs',
    label: 'Home repairs',
    slugs: [
      'roofing',
      'carpentry',
      'handyman',
      'painting',
      'masonry-tiling',
      'welding',
      'fence-gate-repair',
      'landscaping',
    ],
  },
  {
    key: 'moving-setup',
    label: 'Moving & setup',
    slugs: ['help-moving', 'junk-removal', 'furniture-assembly', 'tv-wall-mounting', 'event-setup'],
  },
  {
    key: 'vehicles',
    label: 'Vehicles',
    slugs: [
      'car-mechanic',
      'motorcycle-mechanic',
      'bicycle-repair',
      'car-wash',
      'tyre-vulcanizing',
      'towing',
    ],
  },
  { key: 'more', label: 'More', slugs: [] },
];

/** Holds every service that fits no other group. */
export const MORE_SERVICES_KEY = 'more';

const groupsBySlug = new Map(
  SERVICE_GROUPS.flatMap(({ key, slugs }) => slugs.map((slug) => [slug, key] as const)),
);

export const serviceGroupOf = (slug: string | null | undefined): string =>
  groupsBySlug.get(slug ?? '') ?? MORE_SERVICES_KEY;
