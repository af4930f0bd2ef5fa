import { act, renderHook, waitFor } from '@testing-library/react-native';

import { useJobMediaUploads } from '@/areas/media/useJobMediaUploads';
import { apiClient } from '@/services/http/api-client.service';
import { useAuthStore } from '@/services/session/auth.store';
import { phoneFiles } from '@/tests/fakes/files';
import { fakeService } from '@/tests/support/fake-service';

const service = fakeService();
const MEDIA = '/api/v1/job-media';

beforeEach(() => {
  let count = 0;
  service.on('POST', MEDIA, () => ({
    data: { id: `m${(count += 1)}`, status: 'open', chunkBytes: 9, nextIndex: 0 },
  }));
  service.on('PUT', `${MEDIA}/:id/chunks/0`, { data: { nextIndex: 1 } });
  service.on('POST', `${MEDIA}/:id/complete`, ({ params }) => ({ data: { id: params.id } }));
  service.on('DELETE', `${MEDIA}/:id`, {});
  service.on('POST', '/api/v1/auth/logout', {});
  const user = { id: 'ana', role: 'customer' };
  useAuthStore
    .getState()
    .acceptSignedInSession({ accessToken: 'access-ana', refreshToken: 'refresh-ana', user });
});

async function openFormWithPhotos(...names: string[]) {
  const form = renderHook(() => useJobMediaUploads({ purpose: 'job_request', backoffMs: [] }));
  await act(async () => {
    for (const name of names) {
      const uri = `file:///cache/${name}.jpg`;
      phoneFiles.set(uri, new Uint8Array(3));
      const source = { platform: 'native', uri } as const;
      const file = { mime: 'image/jpeg', size: 3, previewUri: uri, name, source };
      form.result.current.add({ kind: 'photo', ...file });
    }
  });
  return form;
}
const deletions = () =>
  service
    .callsTo('DELETE', `${MEDIA}/:id`)
    .map(({ path, headers }) => `${path.split('/').pop()} ${headers.authorization}`);

it('takes the photos of an unsent request from the service while the session still can', async () => {
  const form = await openFormWithPhotos('a', 'b');
  await waitFor(() => expect(form.result.current.storedIds).toEqual(['m1', 'm2']));
  await act(() => useAuthStore.getState().logout());
  form.unmount();
  expect(deletions()).toEqual(['m1 Bearer access-ana', 'm2 Bearer access-ana']);
  expect(useAuthStore.getState().sessionExpired).toBe(false);
});

it('also one that is on its way there', async () => {
  let goOn = () => {};
  const held = new Promise<void>((resolve) => (goOn = resolve));
  service.on('PUT', `${MEDIA}/:id/chunks/0`, () => held.then(() => ({ data: { nextIndex: 1 } })));
  const form = await openFormWithPhotos('a', 'b');
  await waitFor(() => expect(form.result.current.items[0]?.mediaId).toBe('m1'));
  const signedOut = useAuthStore.getState().logout();
  await act(async () => void (await new Promise((resolve) => setTimeout(resolve, 10))));
  await act(async () => {
    goOn();
    await signedOut;
  });
  form.unmount();
  expect(deletions()).toEqual(['m1 Bearer access-ana']);
  expect(service.callsTo('POST', MEDIA)).toHaveLength(1);
});

it('leaves them when the session has ended: nobody could delete them any more', async () => {
  const form = await openFormWithPhotos('a');
  await waitFor(() => expect(form.result.current.storedIds).toEqual(['m1']));
  const revoked = { status: 401, error: {} };
  service.on('GET', '/api/v1/thing', revoked);
  service.on('POST', '/api/v1/auth/refresh-token', revoked);
  await act(async () => void (await apiClient.get('/api/v1/thing').catch(() => null)));
  form.unmount();
  expect(deletions()).toEqual([]);
});
