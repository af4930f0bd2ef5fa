import { apiClient } from '@/services/api-client.service';
import { getRefreshToken, storeTokens, storeUser } from '@/services/secure-storage';
import { realServer, sendJson } from '@/tests/support/http-server';

const server = realServer();

test('an expired token is renewed and the call repeated, body included', async () => {
  storeTokens('access-1', 'refresh-1');
  storeUser('{"id":"user-1"}');
  server.answer((request, response) => {
    if (request.url === '/api/v1/auth/refresh-token') {
      sendJson(response, 200, {
        success: true,
        data: { accessToken: 'access-2', refreshToken: 'refresh-2' },
      });
    } else {
      const isValid = request.headers.authorization === 'Bearer access-2';
      sendJson(response, isValid ? 201 : 401, { success: isValid, data: request.body });
    }
  });

  const answers = await Promise.all([1, 2, 3].map((n) => apiClient.post('/api/v1/notes', { n })));

  expect(answers.map((answer) => answer.data?.data)).toEqual(['{"n":1}', '{"n":2}', '{"n":3}']);
  expect(server.requests.filter((request) => request.url.endsWith('refresh-token'))).toHaveLength(
    1,
  );
  expect(getRefreshToken()).toBe('refresh-2');
});
