import { appendFile } from '@/platform/http';
import { ApiError, apiClient, type ApiRequestOptions } from '@/services/http/api-client.service';
import { getErrorMessage } from '@/services/http/error-message';
import { isLostAnswer } from '@/services/http/lost-answer';
import { storeTokens, storeUser } from '@/services/storage/secure-storage';
import { realServer } from '@/tests/support/http-server';
import { until } from '@/tests/support/until';

const server = realServer();

beforeEach(() => {
  storeTokens('access-1', 'refresh-1');
  storeUser('{"id":"user-1"}');
  server.answerJson(200, { success: true, data: { ok: 1 } });
});

test.each<[string, ApiRequestOptions['params'], string]>([
  ['/api/v1/a', { page: 1, status: null, q: undefined }, '/api/v1/a?page=1'],
  ['/api/v1/a?x=1', { page: 1 }, '/api/v1/a?x=1&page=1'],
  ['/api/v1/a', { status: null }, '/api/v1/a'],
  ['/api/v1/a', { q: 'ñ & b', on: false }, '/api/v1/a?q=%C3%B1+%26+b&on=false'],
])('%s with %j is sent as %s', async (path, params, url) => {
  const response = await apiClient.get(path, { params });

  expect(response).toEqual({ data: { success: true, data: { ok: 1 } }, status: 200, ok: true });
  expect(server.requests[0]).toMatchObject({ method: 'GET', url, body: '' });
  expect(server.requests[0]?.headers['content-type']).toBeUndefined();
});

test('a body names its own type, and a caller may name another', async () => {
  const form = new FormData();
  form.append('context', 'review');
  await appendFile(form, 'photo', {
    uri: 'file:///photo.jpg',
    name: 'photo.jpg',
    type: 'image/jpeg',
  });

  await apiClient.post('/json', { a: 1 });
  await apiClient.patch(
    '/merge',
    { a: 1 },
    { headers: { 'content-type': 'application/merge-patch+json' } },
  );
  await apiClient.put('/bytes', undefined, { binaryBody: new Uint8Array([104, 105]) });
  await apiClient.post('/form', form);
  await apiClient.delete('/item', { body: { reason: 'x' } });
  await apiClient.post('/nothing');

  const sent = server.requests.map(({ method, headers, body }) => [
    method,
    headers['content-type'],
    body,
  ]);
  expect(sent).toEqual([
    ['POST', 'application/json', '{"a":1}'],
    ['PATCH', 'application/merge-patch+json', '{"a":1}'],
    ['PUT', 'application/octet-stream', 'hi'],
    [
      'POST',
      expect.stringMatching(/^multipart\/form-data; boundary=/),
      expect.stringContaining('filename="photo.jpg"'),
    ],
    ['DELETE', 'application/json', '{"reason":"x"}'],
    ['POST', undefined, ''],
  ]);
});

test('each mode sends what identifies the user, and no more', async () => {
  const headers = { authorization: 'Bearer stolen', cookie: 'a=b', 'X-Legal-Versions': '1' };

  await apiClient.get('/a');
  await apiClient.get('/b', { headers: { Authorization: 'Bearer own' } });
  await apiClient.get('/c', { auth: 'session-no-replay', headers });
  await apiClient.get('/d', { auth: 'anonymous', headers });

  expect(server.requests.map((request) => request.headers.authorization)).toEqual([
    'Bearer access-1',
    'Bearer own',
    'Bearer access-1',
    undefined,
  ]);
  expect(server.requests[3]?.headers).toMatchObject({ 'x-legal-versions': '1' });
  expect(server.requests[3]?.headers.cookie).toBeUndefined();
  await expect(apiClient.get('/e', { auth: 'guest' as 'anonymous' })).rejects.toThrow(
    'Invalid request authentication mode.',
  );
  expect(server.requests).toHaveLength(4);
});

test('the token goes to no other host, and a refusal from there does not touch the session', async () => {
  server.answerJson(401, { success: false });

  await expect(apiClient.get(`${server.address()}/elsewhere`)).rejects.toMatchObject({
    status: 401,
  });

  expect(server.requests.map((request) => [request.url, request.headers.authorization])).toEqual([
    ['/elsewhere', undefined],
  ]);
});

test('a redirect is followed only for a plain session call', async () => {
  server.answer((request, response) => {
    if (request.url === '/old') response.writeHead(302, { Location: '/new' });
    response.end();
  });

  await expect(apiClient.get('/old')).resolves.toMatchObject({ status: 200, data: null });
  const refused = apiClient.get('/old', { auth: 'anonymous' });
  await expect(refused).rejects.toThrow();
  expect(server.requests.map((request) => request.url)).toEqual(['/old', '/new', '/old']);
  expect(getErrorMessage(await refused.catch((error: unknown) => error), 'Fallback')).toBe(
    'No connection. Try again.',
  );
});

test.each([
  [500, 'plain text', null, 'HTTP 500'],
  [
    422,
    '{"success":false,"error":{"message":"Pick a day."}}',
    { error: { message: 'Pick a day.' } },
    'Pick a day.',
  ],
  [404, '', null, 'HTTP 404'],
])('an answer of %i with the body %j fails the call', async (status, text, body, message) => {
  server.answer((_request, response) => {
    response.writeHead(status);
    response.end(text);
  });

  const error: unknown = await apiClient.get('/x').catch((failure: unknown) => failure);

  expect(error).toBeInstanceOf(ApiError);
  expect(error).toMatchObject({ status, message, body });
});

const PAGE = '\n<!DOCTYPE html><html><title>Welcome to our Wi-Fi</title></html>';

test.each([
  [200, PAGE, 'No connection. Try again.', true],
  [200, '<HTML><body>Back soon</body></HTML>', 'No connection. Try again.', true],
  [403, PAGE, 'No connection. Try again.', true],
  [404, PAGE, 'No connection. Try again.', true],
  [502, PAGE, 'Fallback', true],
  [413, PAGE, 'Fallback', false],
])('%i with the web page %j is no word of the service', async (status, page, words, isLost) => {
  server.answer((_request, response) => {
    response.writeHead(status);
    response.end(page);
  });
  const error: unknown = await apiClient.post('/x').catch((failure: unknown) => failure);
  expect([getErrorMessage(error, 'Fallback'), isLostAnswer(error)]).toEqual([words, isLost]);
});

test.each(['', 'Accepted', 'null'])('200 with %j is a success', async (text) => {
  server.answer((_request, response) => response.end(text));
  await expect(apiClient.post('/x')).resolves.toEqual({ data: null, status: 200, ok: true });
});

test('letters that arrive in pieces stay whole', async () => {
  const bytes = Buffer.from(JSON.stringify({ data: 'Parañaque ₱500 👍' }));
  server.answer(async (_request, response) => {
    for (const byte of bytes) {
      response.write(Buffer.from([byte]));
      await new Promise((resolve) => setTimeout(resolve, 1));
    }
    response.end();
  });

  await expect(apiClient.get('/x')).resolves.toMatchObject({ data: { data: 'Parañaque ₱500 👍' } });
});

test('half an answer, then silence: the call fails at its limit and hangs up', async () => {
  server.answer((_request, response) => {
    response.writeHead(200);
    response.write('{"data":');
  });

  const error: unknown = await apiClient
    .get('/x', { timeoutMs: 200 })
    .catch((failure: unknown) => failure);

  expect(error).toMatchObject({ name: 'AbortError', message: 'The request was aborted.' });
  await until(() => server.requests[0]?.dropped === true);
});

test('a connection that breaks in the middle of the answer reads as a lost connection', async () => {
  server.answer((_request, response) => {
    response.writeHead(200, { 'Content-Length': '100' });
    response.write('{"data":');
    setTimeout(() => response.destroy(), 20);
  });

  const error: unknown = await apiClient.get('/x').catch((failure: unknown) => failure);

  expect(getErrorMessage(error, 'Fallback')).toBe('No connection. Try again.');
});

test('the caller can give a call up before and while it runs', async () => {
  const reason = new Error('The screen is gone.');
  const early = new AbortController();
  early.abort(reason);
  await expect(apiClient.get('/early', { signal: early.signal })).rejects.toBe(reason);
  expect(server.requests).toHaveLength(0);

  const late = new AbortController();
  server.answer(() => late.abort(reason));
  await expect(apiClient.get('/late', { signal: late.signal })).rejects.toBe(reason);
  await until(() => server.requests[0]?.dropped === true);
});
