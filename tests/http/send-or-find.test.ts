import { apiClient } from '@/services/http/api-client.service';
import { sendOrFind } from '@/services/http/send-or-find';
import { storeUser } from '@/services/storage/secure-storage';
import { fakeService } from '@/tests/support/fake-service';

const service = fakeService();
const REFUSAL = { status: 409, error: { message: 'There is one already.' } };
const HOME = {
  label: 'Home',
  fullAddress: '12 Gorordo Avenue',
  barangay: 'Kamputhaw',
  city: 'Cebu City',
  province: 'Cebu',
  isDefault: true,
};

const createAddress = (address: typeof HOME) =>
  sendOrFind<unknown, object>({
    what: 'add an address',
    send: () => apiClient.post('/api/v1/addresses', address),
    find: async () => {
      const { data } = (await apiClient.get('/api/v1/addresses')).data as { data: (typeof HOME)[] };
      return data.find(({ label }) => label === address.label) ?? null;
    },
  });

/** The service as it is, with answers that don't tell. */
function addresses(answer: typeof REFUSAL | 'no-connection') {
  const held: object[] = [];
  service.on('POST', '/api/v1/addresses', ({ body }) => {
    held.push({ ...(body as object), id: `a${held.length}` });
    return answer;
  });
  service.on('GET', '/api/v1/addresses', () => ({ data: held }));
  return held;
}

it.each([REFUSAL, 'no-connection'] as const)(
  'finds what was made although the answer was %j',
  async (answer) => {
    addresses(answer);
    expect(await createAddress(HOME)).toMatchObject({ id: 'a0' });
  },
);

it('looks before it sends again, as long as the press has not succeeded', async () => {
  const held = addresses('no-connection');
  service.on('GET', '/api/v1/addresses', 'no-connection');
  await expect(createAddress(HOME)).rejects.toThrow('Network request failed');
  await expect(createAddress(HOME)).rejects.toThrow('Network request failed');
  service.on('GET', '/api/v1/addresses', () => ({ data: held }));
  expect(await createAddress(HOME)).toMatchObject({ id: 'a0' });
  expect(service.callsTo('POST', '/api/v1/addresses')).toHaveLength(1);

  // Whoever wants the same once more gets it.
  await createAddress(HOME);
  expect(service.callsTo('POST', '/api/v1/addresses')).toHaveLength(2);
});

it('says what the service said when it holds nothing', async () => {
  addresses(REFUSAL);
  service.on('GET', '/api/v1/addresses', { data: [{ ...HOME, id: 'old', label: 'Work' }] });
  await expect(createAddress(HOME)).rejects.toThrow('There is one already.');
});

it('looks at nothing for somebody who signed in meanwhile', async () => {
  service.storeSession({ id: 'u1' });
  const find = jest.fn(async () => true);
  const send = async () => {
    storeUser(JSON.stringify({ id: 'u2' }));
    throw new Error('Gone.');
  };
  await expect(sendOrFind({ what: 'tip b1 5000', send, find })).rejects.toThrow('Gone.');
  expect(find).not.toHaveBeenCalled();
});

it('takes the same for a new wish after a day', async () => {
  jest.useFakeTimers({ now: 0, doNotFake: ['nextTick', 'setImmediate'] });
  const find = jest.fn(async () => null);
  const send = () => Promise.reject(new Error('Lost.'));
  const press = () => sendOrFind({ what: 'tip b1 5000', send, find }).catch(() => {});
  await press();
  jest.setSystemTime(3_600_000);
  await press();
  expect(find.mock.calls).toEqual([[0], [0], [0]]);
  jest.setSystemTime(86_400_000);
  await press();
  expect(find).toHaveBeenLastCalledWith(86_400_000);
  jest.useRealTimers();
});
