import { randomUUID } from 'node:crypto';

import type { SEEDED_ACCOUNTS } from '@/local-service/accounts';
import { type LocalService, startLocalService } from '@/local-service/server';
import type { Settings } from '@/local-service/settings';
import '@/tests/fakes/http'; // names nodeHttp, Node's own fetch

interface Envelope {
  status: number;
  data: any; // eslint-disable-line @typescript-eslint/no-explicit-any -- each test reads other records
  error?: { code?: string; message: string; nextIndex?: number };
}

interface Sent {
  body?: unknown;
  token?: string;
}

/** A service of its own for a test file, and short ways to call it. */
export function localService(settings: Partial<Settings> = {}) {
  let service: LocalService;
  beforeAll(async () => {
    service = await startLocalService({ settings });
  });
  afterAll(() => service.close());

  const send = async (
    method: string,
    path: string,
    { body, token }: Sent = {},
  ): Promise<Envelope> => {
    const raw = body instanceof Uint8Array;
    const answer = await nodeHttp.fetch(service.url + path, {
      method,
      headers: {
        ...(body === undefined
          ? {}
          : { 'Content-Type': raw ? 'application/octet-stream' : 'application/json' }),
        ...(token ? { Authorization: `Bearer ${token}` } : {}),
      },
      body: raw ? (body as unknown as BodyInit) : JSON.stringify(body),
    });
    return { status: answer.status, ...((await answer.json()) as Omit<Envelope, 'status'>) };
  };
  return {
    get url() {
      return service.url;
    },
    get world() {
      return service.world;
    },
    call: (method: string, path: string, sent?: Sent) => send(method, `/api/v1${path}`, sent),
    control: (path: string, body: unknown) => send('POST', `/control/${path}`, { body }),
    signIn: async ({ phone, password }: (typeof SEEDED_ACCOUNTS)[keyof typeof SEEDED_ACCOUNTS]) => {
      const path = '/api/v1/auth/password/sign-in';
      return (await send('POST', path, { body: { identifier: phone, password } })).data as {
        accessToken: string;
        refreshToken: string;
      };
    },
    /** A request for a plumber at the customer's home, as the app sends it. */
    newRequest: async (changes: object = {}) => {
      const { data } = await send('GET', '/api/v1/catalog/plumbing');
      return {
        categoryId: data.id,
        description: 'The kitchen faucet drips.',
        address: '12 Gorordo Avenue',
        barangay: 'Kamputhaw',
        city: 'Cebu City',
        province: 'Cebu',
        latitude: 10.3203,
        longitude: 123.9012,
        preferredWindow: 'asap',
        clientRequestId: randomUUID(),
        ...changes,
      };
    },
  };
}
