import type { ProviderJobRequest } from '@/services/requests/job-request.types';
import type { fakeService } from '@/tests/support/fake-service';

export const LEADS = '/api/v1/providers/me/job-requests';

type Held = {
  requests: Partial<ProviderJobRequest>[];
  /** How many there are in all, where they are more than the first page. */
  total?: number;
  summary: Record<string, unknown>;
  self: Record<string, unknown>;
};

/** A Service Provider's requests on the service; a test changes the record, and the next read brings it. */
export function holdRequests(service: ReturnType<typeof fakeService>): Held {
  const held: Held = { requests: [], summary: {}, self: {} };
  service.on('GET', LEADS, ({ query }) => {
    const [page, pageSize] = [Number(query.page), Number(query.pageSize)];
    const requests = held.requests.slice((page - 1) * pageSize, page * pageSize);
    return { raw: { requests, total: held.total ?? held.requests.length, page, pageSize } };
  });
  service.on('GET', `${LEADS}/summary`, () => ({ data: held.summary }));
  service.on('GET', '/api/v1/providers/me', () => ({ data: held.self }));
  return held;
}

export const someRequests = (count: number, from = 1): Partial<ProviderJobRequest>[] =>
  Array.from({ length: count }, (_, index) => ({
    id: `r${from + index}`,
    serviceName: `Job ${from + index}`,
  }));
