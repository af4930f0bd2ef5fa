import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';

import { deriveWorkPhotoCounts } from '@/areas/provider-tools/readiness/checklist';
import { ProviderReadinessScreen } from '@/areas/provider-tools/readiness/ProviderReadinessScreen';
import { WorkPhotosStepCard } from '@/areas/provider-tools/WorkPhotosStepCard';
import type { ReadinessChecklist } from '@/services/provider/provider-self.types';
import { setAppState } from '@/tests/support/app-state';
import { emitNavigation, router } from '@/tests/support/fake-router';
import { fakeService, type ServiceAnswer } from '@/tests/support/fake-service';
import { renderApp } from '@/tests/support/render';
import { signInAs } from '@/tests/support/signed-in';

const service = fakeService();
const READINESS = '/api/v1/providers/me/readiness';
const PHOTOS = '/api/v1/providers/me/work-photos-status';

const SERVICES = {
  key: 'services',
  title: 'Your services',
  actionLabel: 'Add services',
  route: '/provider/services',
};

beforeEach(() => service.on('GET', PHOTOS, 'no-connection'));

async function show(answer: ServiceAnswer) {
  service.on('GET', READINESS, answer);
  const app = renderApp(<ProviderReadinessScreen />);
  await waitFor(() => expect(app.queryClient.isFetching()).toBe(0));
  return app;
}
const press = (testID: string) => fireEvent.press(screen.getByTestId(testID));

test('offers the first step that the app can open, and leads to no other address', async () => {
  const strange = { key: 'clearance', title: 'NBI', route: '/provider/documents?tab=nbi' };
  await show({
    data: { canReceiveRequests: true, summary: 'Nearly there.', missing: [strange, SERVICES] },
  });
  screen.getByText('Ready for requests');
  screen.getByText('0 done, 2 missing, 0 being checked');
  expect(screen.getByTestId('readiness-next-step-button')).toHaveAccessibleName('Add services');
  press('readiness-next-step-button');
  press('readiness-missing-services');
  press('readiness-missing-clearance');
  press('readiness-payout-account-link');
  press('readiness-work-photos-card-add-button');
  expect(router.push.mock.calls).toEqual([
    ['/provider/services'],
    ['/provider/services'],
    ['/provider/payout-settings'],
    ['/provider/portfolio'],
  ]);
});

const aboutIt = (subject: string) => ({
  pathname: '/support/chat',
  params: { type: 'account_issue', subject },
});

test.each([
  ['provider', [aboutIt('Selfie'), aboutIt('Selfie'), aboutIt('Valid ID'), '/provider/documents']],
  [
    'customer',
    ['selfie', 'selfie', 'role-select', 'documents'].map((step) => `/provider-onboarding/${step}`),
  ],
] as const)(
  'steps of the application lead a %s to where they can be taken',
  async (role, places) => {
    signInAs({ role });
    const step = (key: string, title: string, name: string) => ({
      ...{ key, title, route: `/provider-onboarding/${name}` },
    });
    await show({
      data: {
        missing: [
          step('selfie', 'Selfie', 'selfie'),
          step('government_id', 'Valid ID', 'role-select'),
          step('clearance', 'NBI clearance', 'documents'),
        ],
      },
    });
    press('readiness-next-step-button');
    for (const key of ['selfie', 'government_id', 'clearance']) press(`readiness-missing-${key}`);
    expect(router.push.mock.calls.flat()).toEqual(places);
  },
);

test('a payout account on the list has no section of its own, and what is done can’t be pressed', async () => {
  await show({
    data: {
      done: [{ key: 'payout_account', title: 'Payout', ...{ route: '/provider/payout-settings' } }],
    },
  });
  expect(screen.queryByTestId('readiness-section-payout')).toBeNull();
  press('readiness-done-payout_account');
  expect(router.push).not.toHaveBeenCalled();
  screen.getByText('Nothing missing right now.');
  expect(screen.queryByTestId('readiness-next-step-button')).toBeNull();
});

test('whoever comes back from a step, or from another app, sees what has changed', async () => {
  await show({ data: { missing: [SERVICES] } });
  const comeBack = async () => {
    await act(async () => void emitNavigation('blur'));
    await act(async () => void emitNavigation('focus'));
  };
  service.on('GET', READINESS, { data: { done: [SERVICES] } });
  await comeBack();
  await screen.findByTestId('readiness-done-services');

  service.on('GET', READINESS, { data: { teamChecking: [SERVICES] } });
  await setAppState('background');
  await setAppState('active');
  await screen.findByTestId('readiness-checking-services');

  // What is on the screen stays when it can't be read again.
  service.on('GET', READINESS, 'no-connection');
  await comeBack();
  await screen.findByText("Couldn't load your checklist");
  screen.getByTestId('readiness-checking-services');
});

test.each([{ data: null }, 'no-connection'] as const)(
  'without a checklist (%j)',
  async (answer) => {
    await show(answer);
    screen.getByText("Couldn't load your checklist");
    service.on('GET', READINESS, { data: {} });
    fireEvent.press(screen.getByText('Try again'));
    await screen.findByText('Completed steps will show here.');
  },
);

const photoItem = (detail: string, status = 'open') => ({
  key: 'work_photos',
  title: '',
  detail,
  status,
});

test.each<[string, number | null, ReadinessChecklist, number, number]>([
  ['the service’s count', 2, { done: [photoItem('4 work photos', 'done')] }, 2, 3],
  ['counts in words', null, { missing: [photoItem('1 of 5 photos added')] }, 1, 5],
  ['a count in words', null, { done: [photoItem('4 work photos', 'done')] }, 4, 3],
  ['a step that is done', null, { done: [photoItem('Complete', 'done')] }, 3, 3],
  ['a step that isn’t', null, { missing: [photoItem('4 work photos wanted')] }, 0, 3],
  ['no step', null, {}, 0, 3],
])('work photos from %s', (_what, photoCount, checklist, count, minimum) => {
  const status = photoCount === null ? undefined : { photoCount, minRequired: 0 };
  expect(deriveWorkPhotoCounts(status, checklist)).toEqual({
    photoCount: count,
    minRequired: minimum,
  });
});

test.each([
  [2, 3, '2 of 3 photos of your own work added', 'Add 1 more photo of your own work to go live.'],
  [0, 1, '0 of 1 photo of your own work added', 'Add 1 more photo of your own work to go live.'],
  [5, 3, '5 of 3 photos of your own work added', 'Your work photos meet the minimum to go live.'],
  [1, 0, '1 photo of your own work added', 'Your work photos meet the minimum to go live.'],
  [NaN, -1, '0 photos of your own work added', 'Your work photos meet the minimum to go live.'],
])('a card for %p of %p photos', (photoCount, minRequired, progress, note) => {
  renderApp(<WorkPhotosStepCard minRequired={minRequired} photoCount={photoCount} />);
  screen.getByText(progress);
  screen.getByText(note);
  expect(screen.queryByRole('button')).toBeNull();
});
