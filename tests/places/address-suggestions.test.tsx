import { act, waitFor } from '@testing-library/react-native';

import { useGoogleAddressPreview } from '@/areas/places/address-picker/useGoogleAddressPreview';
import { navigation } from '@/tests/support/fake-router';
import { fakeService } from '@/tests/support/fake-service';
import { renderAppHook } from '@/tests/support/render';
import { signInAs } from '@/tests/support/signed-in';

const service = fakeService();

const mapsProfile = {
  schemaVersion: 1,
  provider: 'google',
  revision: 'google-v1',
  addressSearchAvailable: true,
  clientAddressSearchEnabled: true,
};
const salinas = { placeId: 'salinas_drive-1', mainText: 'Salinas Drive', secondaryText: '' };
const address = {
  fullAddress: 'Salinas Drive, Lahug',
  barangay: 'Lahug',
  city: null,
  province: null,
};

async function open(isReady = true) {
  const { result, rerender } = renderAppHook(useGoogleAddressPreview);
  if (isReady) await waitFor(() => expect(result.current.ready).toBe(true));
  return { hook: result, rerender };
}

type Hook = Awaited<ReturnType<typeof open>>['hook'];
const search = (hook: Hook, text: string) => act(() => hook.current.search(text));

const answerWith = (suggestions: unknown) =>
  service.on('POST', '/api/v1/geo/autocomplete', { data: { suggestions } });

beforeEach(() => {
  navigation.isFocused.mockReturnValue(true);
  service.on('GET', '/api/v1/config', { data: { mapsProfile } });
  signInAs({ id: 'c1', role: 'customer' });
  answerWith([salinas]);
});

it('looks a suggestion up in the session of its search', async () => {
  service.on('POST', '/api/v1/geo/place', {
    data: { found: true, addressSource: 'google_places', address },
  });
  const { hook } = await open();
  const onAddress = jest.fn();
  await search(hook, '  salinas \n drive ');
  await act(() => hook.current.choose('another_place', onAddress));
  await act(() => hook.current.choose(salinas.placeId, onAddress));
  await search(hook, 'salinas');

  const calls = service.calls.filter(({ path }) => path.startsWith('/api/v1/geo/'));
  const [first, second, third] = calls.map(({ body }) => body as Record<string, string>);
  expect(calls).toHaveLength(3);
  expect(first).toEqual({ q: 'salinas drive', sessionToken: expect.any(String) });
  expect(second).toEqual({ placeId: salinas.placeId, sessionToken: first?.sessionToken });
  expect(third?.sessionToken).not.toBe(first?.sessionToken);
  expect(calls.map(({ headers }) => headers['x-address-search-revision'])).toEqual(
    Array(3).fill('google-v1'),
  );
  expect(onAddress.mock.calls).toEqual([[address]]);
});

it.each([
  ['x', 0],
  ['xy', 1],
  ['x'.repeat(120), 1],
  ['x'.repeat(121), 0],
])('asks for texts of 2 to 120 characters', async (text, count) => {
  const { hook } = await open();
  await search(hook, text);
  expect(service.callsTo('POST', '/api/v1/geo/autocomplete')).toHaveLength(count);
});

it.each([
  ['nothing', [], 'empty'],
  ['six of them', Array(6).fill(salinas), 'failed'],
  ['one with a short id', [salinas, { ...salinas, placeId: 'too_short' }], 'failed'],
  ['one without words', [{ ...salinas, mainText: '  ' }], 'failed'],
])('answers %s', async (_name, suggestions, status) => {
  answerWith(suggestions);
  const { hook } = await open();
  await search(hook, 'salinas');
  expect(hook.current.view?.status).toBe(status);
});

it('reads the configuration again when the service has moved on', async () => {
  const { hook } = await open();
  service.on('POST', '/api/v1/geo/autocomplete', {
    status: 409,
    error: { code: 'address_search_profile_changed' },
  });
  let answer = () => {};
  const late = new Promise<void>((resolve) => (answer = resolve));
  service.on('GET', '/api/v1/config', async () => {
    await late;
    return { data: { mapsProfile: { ...mapsProfile, revision: 'v2' } } };
  });
  await search(hook, 'salinas');
  expect(hook.current.view?.status).toBe('changed');
  answer();
  await waitFor(() => expect(hook.current.ready).toBe(false));
});

it.each([
  ['another revision', { ...mapsProfile, revision: 'google-v2' }],
  ['its switch off', { ...mapsProfile, clientAddressSearchEnabled: false }],
  ['no profile', undefined],
])('offers nothing with %s', async (_name, profile) => {
  service.on('GET', '/api/v1/config', { data: { mapsProfile: profile } });
  const { hook } = await open(false);
  await waitFor(() => expect(service.calls).toHaveLength(1));
  await search(hook, 'salinas');
  expect(hook.current.ready).toBe(false);
  expect(service.calls).toHaveLength(1);
});

describe('while a search runs', () => {
  let answer: () => void;

  beforeEach(() => {
    const late = new Promise<void>((resolve) => {
      answer = resolve;
    });
    service.on('POST', '/api/v1/geo/autocomplete', async () => {
      await late;
      return { data: { suggestions: [salinas] } };
    });
  });

  const start = async () => {
    const opened = await open();
    act(() => void opened.hook.current.search('salinas'));
    expect(opened.hook.current.view?.status).toBe('searching');
    return opened;
  };
  const finish = () => act(async () => answer());

  it('ignores a second one', async () => {
    const { hook } = await start();
    await search(hook, 'gorordo');
    await finish();
    expect(service.callsTo('POST', '/api/v1/geo/autocomplete')).toHaveLength(1);
    expect(hook.current.view?.status).toBe('ready');
  });

  it('drops the answer once it is cleared, and searches again', async () => {
    const { hook } = await start();
    act(() => hook.current.clear());
    expect(hook.current.view).toBeNull();
    answerWith([]);
    await search(hook, 'gorordo');
    await finish();
    expect(hook.current.view?.status).toBe('empty');
  });

  it.each([
    ['signs in as somebody else', () => signInAs({ id: 'c2', role: 'customer' }), true],
    ['turns into a Service Provider', () => signInAs({ id: 'c1', role: 'provider' }), false],
    [
      'opens another screen',
      () => {
        navigation.isFocused.mockReturnValue(false);
      },
      false,
    ],
  ])('shows nothing to a customer who %s', async (_name, happen, isReady) => {
    const { hook, rerender } = await start();
    happen();
    rerender({});
    await finish();
    expect(hook.current.view).toBeNull();
    expect(hook.current.ready).toBe(isReady);
  });
});
