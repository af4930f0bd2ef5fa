import { act, renderHook } from '@testing-library/react-native';

import { getPublicItem, setPublicItem } from '@/services/storage/public-storage.service';
import { useSupportReadStore, useSupportReadThrough } from '@/services/support/support-read.store';
import { emptyKeyValueStores } from '@/tests/fakes/key-value-store';

const key = (userId: string) => `support_read_v1:${userId}`;
const stored = (userId: string) => JSON.parse(getPublicItem(key(userId)) ?? 'null');
const at = (minute: number) => new Date(Date.UTC(2026, 2, 1, 0, minute)).toISOString();
const mark = (...mark: [string, string, string]) =>
  act(() => useSupportReadStore.getState().markRead(...mark));
const version = () => useSupportReadStore.getState().version;

afterEach(() => emptyKeyValueStores());

test('a mark moves forward only, is kept for its own account, and redraws whoever looked it up', () => {
  const { result } = renderHook(() => useSupportReadThrough('ana'));
  mark('ana', 'c1', at(5));
  expect(result.current('c1')).toBe(at(5));
  const before = version();
  mark('ana', 'c1', at(5));
  mark('ana', 'c1', at(4));
  mark('ana', 'c1', 'soon');
  mark('', 'c1', at(9));
  expect(version()).toBe(before);
  mark('ben', 'c1', at(9));
  expect([stored('ana'), stored('ben')]).toEqual([{ c1: at(5) }, { c1: at(9) }]);
});

test.each([
  ['marks among others', JSON.stringify({ c1: at(1), c2: 7, c3: 'soon' }), { c1: at(1) }],
  ['a list', '["c1"]', {}],
  ['no JSON', '{', {}],
])('what the phone holds is read with care: %s', (name, text, known) => {
  setPublicItem(key(name), text);
  mark(name, 'new', at(2));
  expect(stored(name)).toEqual({ ...known, new: at(2) });
});

test('of more than 200 marks the oldest goes, be it the new one', () => {
  const marks = Object.fromEntries(Array.from({ length: 200 }, (_, n) => [`c${n}`, at(n + 1)]));
  setPublicItem(key('many'), JSON.stringify(marks));
  const before = version();
  mark('many', 'older', at(0));
  expect(stored('many')).toEqual(marks);
  expect(version()).toBe(before + 1);
  mark('many', 'newer', at(300));
  expect(Object.keys(stored('many'))).toHaveLength(200);
  expect(stored('many')).not.toHaveProperty('c0');
});
