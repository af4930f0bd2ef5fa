import { getDeviceFingerprint, resolveAppVersion } from '@/services/config/device.service';
import { setInstalledVersion } from '@/tests/fakes/app-info';

test('an install keeps its id', async () => {
  const id = await getDeviceFingerprint();
  expect(id).toMatch(/^[0-9a-f-]{36}$/);
  expect(await getDeviceFingerprint()).toBe(id);
});

test('a version that the phone cannot tell is none', () => {
  expect(resolveAppVersion()).toBe('0.1.0');
  setInstalledVersion(null, null);
  expect(resolveAppVersion()).toBeNull();
});
