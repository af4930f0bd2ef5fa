import { suggestRequestSpecialty } from '@/areas/requests/request-specialty';

const service = (slug: string, name: string, categoryId = 'c1') => ({ slug, name, categoryId });
const SERVICES = [
  service('faucet-repair', 'Faucet Repair'),
  service('pipe-repair', 'Pipe Repair'),
  service('water-heater', 'Water Heater'),
  service('aircon-repair', 'Aircon Repair'),
  service('microwave-repair', 'Microwave'),
  service('toilet-repair', 'Toilet Repair', 'c2'),
];

it.each([
  ['plumbing', 'My faucet is dripping', 'faucet-repair'],
  ['plumbing', 'Guba ang gripó!', 'faucet-repair'],
  ['plumbing', 'Leaking tap and a pipe leak', undefined],
  ['plumbing', 'the water heater broke', 'water-heater'],
  ['plumbing', 'inidoro', undefined], // of another category
  ['aircon', 'AIRCON HINDI LUMALAMIG!!', 'aircon-repair'],
  ['appliance-repair', 'Our microwave is dead', 'microwave-repair'],
  ['appliance-repair', 'Two microwaves', undefined],
  ['cleaning', 'microwave', undefined], // one word of a name says too little
  ['plumbing', 'tap', undefined],
])('in %s, "%s" is about %s', (categorySlug, description, slug) => {
  const suggested = suggestRequestSpecialty(description, 'c1', categorySlug, SERVICES);
  expect(suggested?.slug).toBe(slug);
});
