import { httpFetch } from '../../platform/http';

const mockFetch = jest.fn();
jest.mock('expo/fetch', () => ({ fetch: (...args: unknown[]) => mockFetch(...args) }));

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
