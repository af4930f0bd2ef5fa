import { createPlainStore } from '@/services/storage/plain-store';
import { breakKeyValueStores, openKeyValueStore } from '@/tests/fakes/key-value-store';

afterEach(() => breakKeyValueStores(false));

test('values live in memory while the store cannot be opened, and move into it once it can', () => {
  const device = openKeyValueStore({ id: 'plain' });
  device.set('old', 'left from before');
  device.set('kept', 'untouched');

  breakKeyValueStores(true);
  const store = createPlainStore('plain');
  store.set('new', 'typed meanwhile');
  store.delete('old');
  expect([store.getString('new'), store.getString('old')]).toEqual(['typed meanwhile', undefined]);

  breakKeyValueStores(false);
  expect(store.getString('new')).toBe('typed meanwhile');
  expect(device.getAllKeys().sort()).toEqual(['kept', 'new']);
});
