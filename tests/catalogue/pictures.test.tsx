import { fireEvent, render, screen } from '@testing-library/react-native';
import { statSync } from 'node:fs';

import { getCategoryIcon } from '@/areas/catalogue/category-icons';
import { photoSourceFor } from '@/areas/catalogue/category-photo';
import { PHOTO_SLOT_FILES } from '@/areas/catalogue/photo-slot-files';
import {
  distinctServiceSlots,
  PHOTO_SLOTS,
  photoSlot,
  serviceSlotIdFor,
  slotTakenForItsFile,
} from '@/areas/catalogue/photo-slots';
import SlotPhoto, { CatalogSlotPhoto } from '@/areas/catalogue/SlotPhoto';
import {
  AirconWindowIcon,
  BroomIcon,
  Laptop,
  Package,
  PipesIcon,
  PlugZap,
  Smartphone,
  Truck,
  Tv,
  Wrench,
} from '@/components/icons';
import { platformConfig } from '@/services/config/platform-config';

const PHOTO_PATH = '/api/v1/catalog/photos/0f8fad5b-d9cb-469f-a165-70867728950e';

test.each([
  ['plumbing', 'Aircon', PipesIcon],
  ['xyz', 'Plumbing', PipesIcon],
  [null, '  Cleaning ', BroomIcon],
  [null, 'Aircon Cleaning & Repair', AirconWindowIcon],
  ['plumbing-supplies', 'Aircon parts', AirconWindowIcon],
  ['electric-fan-repair', '', PlugZap],
  ['house-moving', null, Truck],
  ['help-moving', null, Package],
  [null, 'Mobile phone repair', Smartphone],
  [null, 'PC repair', Laptop],
  [null, 'Smart TV setup', Tv],
  [null, 'Netvision', Wrench],
  ['constructor', 'toString', Wrench],
  [undefined, undefined, Wrench],
])('the icon of %s, %s', (slug, name, icon) => {
  expect(getCategoryIcon(slug, name)).toBe(icon);
});

test('every slot has a picture, and together they stay small', () => {
  const files = new Set(PHOTO_SLOTS.map(({ file }) => file));
  expect([...files].sort()).toEqual(Object.keys(PHOTO_SLOT_FILES).sort());
  const bytes = [...files].reduce((sum, file) => sum + statSync(`assets/${file}`).size, 0);
  expect(bytes).toBeLessThan(1.5 * 1024 * 1024);

  const slugs = PHOTO_SLOTS.flatMap(({ serviceSlugs }) => serviceSlugs ?? []);
  expect(new Set(slugs).size).toBe(slugs.length);
  const own = PHOTO_SLOTS.filter(slotTakenForItsFile);
  expect(own.map(({ id }) => id)).toEqual(
    PHOTO_SLOTS.filter(({ status }) => status === 'real').map(({ id }) => id),
  );
});

test('a service finds its slot by its exact slug', () => {
  expect(['moving', 'generator-pump-repair', 'Moving', '', null].map(serviceSlotIdFor)).toEqual([
    'service.help-moving',
    'service.water-pump',
    'service.any',
    'service.any',
    'service.any',
  ]);
  expect(() => photoSlot('service.none')).toThrow('Unknown photo slot "service.none"');
});

test.each([
  ['x y', 'any any-second'],
  ['x y z', 'any any-second any'],
  ['aircon air-conditioning x y cleaning', 'aircon any-second any any cleaning'],
  ['moving help-moving', 'help-moving any'],
  ['aircon x y aircon', 'aircon any any-second aircon'],
  ['', ''],
])('pictures dealt out over "%s"', (slugs, slots) => {
  const words = (text: string) => text.split(' ').filter(Boolean);
  expect(distinctServiceSlots(words(slugs))).toEqual(words(slots).map((name) => `service.${name}`));
});

test.each([
  [`${PHOTO_PATH}.webp`, platformConfig.apiUrl + `${PHOTO_PATH}.webp`],
  [' HTTPS://pictures.example/a.jpg ', 'HTTPS://pictures.example/a.jpg'],
  [`${PHOTO_PATH.toUpperCase()}.webp`, null],
  [`${PHOTO_PATH}.jpeg`, null],
  [`${PHOTO_PATH}.jpg?size=9`, null],
  ['/api/v1/users/me', null],
  ['https://pictures.example/a b.jpg', null],
  ['file:///data/app/secret.jpg', null],
  [{ uri: 'https://pictures.example/a.jpg' }, null],
])('the photo address %j', (photoUrl, uri) => {
  const source = photoSourceFor({ slug: 'aircon', name: 'Aircon', photoUrl });
  expect(source.kind === 'remote' ? source.source.uri : null).toBe(uri);
});

test('a photo that fails gives way to the built-in picture, until the category has another', () => {
  const address = 'https://pictures.example/one.jpg';
  const tile = (photoUrl: string) => (
    <CatalogSlotPhoto
      category={{ slug: 'aircon', name: 'Aircon', photoUrl, photoCredit: { alt: ' ' } }}
      decorative={false}
      imageTestID="picture"
      slot="service.aircon"
    />
  );
  const picture = () => screen.getByTestId('picture', { includeHiddenElements: true });
  const view = render(tile(address));
  expect(picture().props.source).toEqual({ uri: address });
  expect(screen.getByRole('image', { name: 'Aircon' })).toBeTruthy();

  fireEvent(picture(), 'error');
  expect(picture().props.source).not.toEqual({ uri: address });
  expect(screen.getByRole('image', { name: photoSlot('service.aircon').alt })).toBeTruthy();

  view.rerender(tile('https://pictures.example/two.jpg'));
  expect(picture().props.source).toEqual({ uri: 'https://pictures.example/two.jpg' });
});

test('a decorative picture is never read out', () => {
  render(<SlotPhoto slot="home.story-card" />);
  expect(screen.queryByTestId('slot-photo-home.story-card')).toBeNull();
  const picture = screen.getByTestId('slot-photo-home.story-card-image', {
    includeHiddenElements: true,
  });
  expect(picture.props.contentPosition).toEqual({ left: '53%', top: '45%' });
});
