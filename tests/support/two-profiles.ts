import type { fakeService } from '@/tests/support/fake-service';
import { signInAs } from '@/tests/support/signed-in';

/**
 * Has "u1" signed in for the rest of a test, who books and works: to the account's role a Service Provider. The service may
 * list fewer profiles.
 */
export function signInWithTwoProfiles(
  service: ReturnType<typeof fakeService>,
  listed = ['customer', 'provider'],
): void {
  signInAs({ id: 'u1', role: 'provider' });
  service.storeSession({ id: 'u1', role: 'provider' });
  service.on('GET', '/api/v1/account/profiles', {
    data: { profiles: listed.map((profileType) => ({ profileType })) },
  });
}
