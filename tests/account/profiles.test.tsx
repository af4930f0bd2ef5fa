import { act, waitFor } from '@testing-library/react-native';

import {
  profilesFromAccountResponse,
  useAppProfiles,
} from '@/services/account/account-profiles.service';
import { sideInUse, useProfileSwitchStore } from '@/services/account/profile-switch.store';
import type { User } from '@/services/session/signed-in-user';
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
  ['nothing yet', null, ['provider:u1']],
  ['no profiles', { profiles: [] }, ['provider:u1']],
  [
    'only kinds it does not know',
    { profiles: [{ profileType: 'courier' }, null, 'provider'] },
    ['provider:u1'],
  ],
  ['both', { profiles: [CUSTOMER_ENTRY, PROVIDER_ENTRY] }, ['customer:u1', 'provider:u1']],
])('when the service lists %s', (_what, answer, ids) => {
  expect(profilesFromAccountResponse(answer, provider).map(({ id }) => id)).toEqual(ids);
});

test('a profile without a photo of its own shows the person’s', () => {
  const answer = { profiles: [CUSTOMER_ENTRY, PROVIDER_ENTRY] };
  expect(profilesFromAccountResponse(answer, provider)).toMatchObject([
    { title: 'Customer', subtitle: undefined, photoUrl: 'https://cdn.test/me.jpg' },
    { title: 'Service Provider', subtitle: 'Ramon Aircon', photoUrl: 'https://cdn.test/shop.jpg' },
  ]);
});

test('the account’s own profile is in use until another one is chosen, and again when that is undone', async () => {
  service.on('GET', '/api/v1/account/profiles', {
    data: { profiles: [CUSTOMER_ENTRY, PROVIDER_ENTRY], activeProfileType: 'customer' },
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

test('who was approved as a Service Provider, and looks at what they booked before, has a way back', async () => {
  service.on('GET', '/api/v1/account/profiles', { data: { profiles: [PROVIDER_ENTRY] } });
  signInAs(provider);
  const { result } = renderAppHook(useAppProfiles);
  const kinds = () => result.current.profiles.map(({ kind }) => kind);
  await waitFor(() => expect(result.current.active?.subtitle).toBe('Ramon Aircon'));
  const { comeBackTo } = useProfileSwitchStore.getState();
  act(() => comeBackTo('customer:u1'));
  expect([result.current.active?.kind, ...kinds()]).toEqual(['customer', 'customer', 'provider']);
  act(() => comeBackTo('provider:u1'));
  expect(kinds()).toEqual(['provider']);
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

test('the side in use is that of the open screens, and never reaches another account or role', () => {
  const comeBackTo = (id: string) => useProfileSwitchStore.getState().comeBackTo(id);
  expect(sideInUse()).toBeNull();
  signInAs({ role: 'provider' });
  expect(sideInUse()).toBe('provider');
  comeBackTo('customer:u1');
  expect(sideInUse()).toBe('customer');
  signInAs({ id: 'u2', role: 'provider' });
  expect(sideInUse()).toBe('provider');
  signInAs({ id: 'u2', role: 'customer' });
  comeBackTo('customer:u2');
  signInAs({ id: 'u2', role: 'provider' });
  expect(sideInUse()).toBe('provider');
  signInAs({ id: 'u2', role: 'provider_staff' });
  expect(sideInUse()).toBeNull();
});
