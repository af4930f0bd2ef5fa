import { apiClient } from '@/services/http/api-client.service';
import { fakeService } from '@/tests/support/fake-service';

const service = fakeService();

test.each([
  ['a usual call', '/api/v1/x', undefined, 15000],
  ['a form to the uploads', '/api/v1/uploads/avatar', new FormData(), 45000],
  ['a form to another path', '/api/v1/account/avatar', new FormData(), 15000],
  ['JSON to the uploads', '/api/v1/uploads', { a: 1 }, 15000],
])('%s gives up after its limit', async (_name, path, body, limit) => {
  jest.useFakeTimers();
  service.on('POST', path, 'no-answer');
  // Limits that make no sense count as none.
  for (const timeoutMs of [undefined, 0, -5, Number.NaN, Infinity]) {
    const failed = jest.fn();
    apiClient.post(path, body, { timeoutMs }).catch(failed);

    await jest.advanceTimersByTimeAsync(limit - 1);
    expect(failed).not.toHaveBeenCalled();
    await jest.advanceTimersByTimeAsync(1);
    expect(failed).toHaveBeenCalledWith(expect.objectContaining({ name: 'AbortError' }));
  }
});
