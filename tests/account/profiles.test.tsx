import { act, waitFor } from '@testing-library/react-native';

import {
  profilesFromAccountResponse,
  useAppProfiles,
} from '@/services/account/account-profiles.service';
import { useProfileSwitchStore } from '@/services/account/profile-switch.store';
import { useAuthStore, type User } from '@/services/session/auth.store';
import { fakeService } from '@/tests/support/fake-service';
import { renderAppHook } from '@/tests/support/render';
import { signInAs } from '@/tests/support/signed-in';

const service = fakeService();

const provider: User = { id: 'u1', role: 'provider', avatarUrl: 'https://cdn.test/me.jpg' };
const CUSTOMER_ENTRY = { profileType: 'customer', subtitle: null, photoUrl: null };
const PROVIDER_ENTRY = {
  profileType: 'provider',
  subtitle: 'Ramon Aircon',
  photoUrl: 'https://cdn.test/shop.jpg',
};

test.each([
  ['nothing yet', null, ['provider:u1'], null],
  ['no profiles', { profiles: [] }, ['provider:u1'], null],
  [
    'only kinds it does not know',
    { profiles: [{ profileType: 'courier' }, null, 'provider'] },
    ['provider:u1'],
    null,
  ],
  [
    'both, using the provider’s',
    { profiles: [CUSTOMER_ENTRY, PROVIDER_ENTRY], activeProfileType: 'provider' },
    ['customer:u1', 'provider:u1'],
    'provider:u1',
  ],
  [
    'the provider’s in use but not listed',
    { profiles: [CUSTOMER_ENTRY], activeProfileType: 'provider' },
    ['customer:u1'],
    'customer:u1',
  ],
])('when the service lists %s', (_what, answer, ids, defaultActiveId) => {
  const read = profilesFromAccountResponse(answer, provider);
  expect(read.profiles.map((profile) => profile.id)).toEqual(ids);
  expect(read.defaultActiveId).toBe(defaultActiveId);
});

test('a profile without a photo of its own shows the person’s', () => {
  const { profiles } = profilesFromAccountResponse(
    { profiles: [CUSTOMER_ENTRY, PROVIDER_ENTRY] },
    provider,
  );
  expect(profiles).toMatchObject([
    { title: 'Customer', subtitle: undefined, photoUrl: 'https://cdn.test/me.jpg' },
    { title: 'Service Provider', subtitle: 'Ramon Aircon', photoUrl: 'https://cdn.test/shop.jpg' },
  ]);
});

test('the profile chosen on this device wins over the service’s, and undoing the choice goes back', async () => {
  service.on('GET', '/api/v1/account/profiles', {
    data: { profiles: [CUSTOMER_ENTRY, PROVIDER_ENTRY], activeProfileType: 'provider' },
  });
  signInAs(provider);
  const { result } = renderAppHook(useAppProfiles);
  await waitFor(() => expect(result.current.profiles).toHaveLength(2));
  expect(result.current.active?.kind).toBe('provider');

  const { switchTo, undo } = useProfileSwitchStore.getState();
  act(() => switchTo({ fromId: 'provider:u1', toId: 'customer:u1', toTitle: 'Customer' }));
  expect(result.current.active?.kind).toBe('customer');
  act(undo);
  expect(result.current.active?.kind).toBe('provider');
  act(undo);
  expect(useProfileSwitchStore.getState().activeProfileId).toBe('provider:u1');
});

test('a team member has the one profile, and the service is not asked', () => {
  signInAs({ role: 'provider_staff' });
  const { result } = renderAppHook(useAppProfiles);
  expect(result.current).toMatchObject({
    profiles: [{ kind: 'team' }],
    active: { title: 'Team member' },
  });
  expect(service.calls).toEqual([]);
});

test('a choice of profile never reaches the next account, but survives an approval as Service Provider', () => {
  signInAs({ role: 'customer' });
  useProfileSwitchStore
    .getState()
    .switchTo({ fromId: 'customer:u1', toId: 'provider:u1', toTitle: 'Service Provider' });
  signInAs({ role: 'provider' });
  expect(useProfileSwitchStore.getState().activeProfileId).toBe('provider:u1');
  useAuthStore.setState({ user: { id: 'u2', role: 'provider' } });
  expect(useProfileSwitchStore.getState()).toMatchObject({ activeProfileId: null, note: null });
});
