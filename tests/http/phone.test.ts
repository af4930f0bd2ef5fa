import { appendFile, httpFetch } from '../../platform/http';

const mockFetch = jest.fn();
jest.mock('expo/fetch', () => ({ fetch: (...args: unknown[]) => mockFetch(...args) }));
jest.mock('expo-file-system', () => ({}));
const mockInfo = jest.fn();
jest.mock('expo-file-system/legacy', () => ({ getInfoAsync: (uri: string) => mockInfo(uri) }));

const URL = 'https://service.test/a';

beforeEach(() => mockFetch.mockReset().mockResolvedValue({ status: 200 }));

test('a call that must leave nothing behind keeps its answer off the phone’s disk', async () => {
  await httpFetch(URL, { headers: { A: '1' }, cache: 'no-store', credentials: 'omit' });
  await httpFetch(URL, { headers: { A: '1' } });

  expect(mockFetch.mock.calls.map(([, init]) => [init.headers, init.credentials])).toEqual([
    [{ A: '1', 'Cache-Control': 'no-store' }, 'omit'],
    [{ A: '1' }, undefined],
  ]);
});

test('a network failure of the phone reads as one, and other faults stay what they are', async () => {
  mockFetch.mockRejectedValueOnce(new Error('fetch failed: Unable to resolve host "service.test"'));
  await expect(httpFetch(URL)).rejects.toThrow(/^Network request failed$/);

  const fault = new TypeError('Unsupported BodyInit type');
  mockFetch.mockRejectedValueOnce(fault);
  await expect(httpFetch(URL)).rejects.toBe(fault);
});

test('a file that has gone is told of before a form with it is sent', async () => {
  const form = new FormData();
  const add = () =>
    appendFile(form, 'photo', { uri: 'file:///a.jpg', name: 'a.jpg', type: 'image/jpeg' });
  mockInfo.mockResolvedValueOnce({ exists: false, isDirectory: false });
  await expect(add()).rejects.toThrow('This file could not be read. Choose another one.');
  expect(form.has('photo')).toBe(false);
  mockInfo.mockRejectedValueOnce(new Error("Unsupported scheme for location 'data:'."));
  await add();
  expect(form.has('photo')).toBe(true);
});
