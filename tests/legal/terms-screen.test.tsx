import { act, fireEvent, screen } from '@testing-library/react-native';
import { Dimensions } from 'react-native';

import { TermsScreen } from '@/areas/legal/terms/TermsScreen';
import { useAuthStore } from '@/services/session/auth.store';
import { router, setRoute } from '@/tests/support/fake-router';
import { fakeService, type ServiceAnswer } from '@/tests/support/fake-service';
import { renderApp } from '@/tests/support/render';
import { signInAs } from '@/tests/support/signed-in';

const VALUES = '/api/v1/settings/legal-values';
const service = fakeService();

beforeEach(() => {
  setRoute({ pathname: '/legal' });
  service.on('GET', VALUES, { data: { reportWindowHours: 36 } });
});

const wide = Dimensions.get('window');
const setWidth = (width: number) => act(() => Dimensions.set({ window: { ...wide, width } }));
beforeEach(() => setWidth(390));
afterAll(() => setWidth(wide.width));

const open = (tab?: string) => {
  setRoute({ pathname: '/legal', params: { tab } });
  return renderApp(<TermsScreen />);
};
const section = (name: RegExp) => screen.getByRole('button', { name });
const isExpanded = (name: RegExp) => section(name).props.accessibilityState?.expanded as boolean;

it.each([
  ['privacy', 'Dalvenora Privacy Policy'],
  ['terms', 'Dalvenora Terms for Customers'],
  ['Privacy', 'Dalvenora Terms for Customers'],
  [undefined, 'Dalvenora Terms for Customers'],
])('opens on the document that the way in names: %s', async (tab, title) => {
  open(tab);
  expect(await screen.findByRole('header', { name: title })).toBeOnTheScreen();
});

it('has one section open at a time, and none after a change of the document', async () => {
  open();
  fireEvent.press(section(/^8\. /));
  expect(await screen.findByText(/within 36 hours after .* Photos help/)).toBeOnTheScreen();
  fireEvent.press(section(/^1\. /));
  expect([isExpanded(/^8\. /), isExpanded(/^1\. /)]).toEqual([false, true]);
  fireEvent.press(screen.getByTestId('legal-tabs-terms'));
  expect(isExpanded(/^1\. /)).toBe(true);
  fireEvent.press(section(/^1\. /));
  expect(isExpanded(/^1\. /)).toBe(false);

  fireEvent.press(section(/^1\. /));
  fireEvent.press(screen.getByTestId('legal-tabs-privacy'));
  expect(screen.queryByRole('button', { name: /expanded/ })).toBeNull();
});

it('shows the usual figures when the current ones cannot be had, until they come', async () => {
  let answer: (value: ServiceAnswer) => void = () => {};
  service.on('GET', VALUES, () => new Promise((resolve) => (answer = resolve)));
  open();
  fireEvent.press(section(/short version/));
  expect(screen.getByText(/within 24 hours/)).toBeOnTheScreen();
  expect(screen.queryByTestId('legal-values-error')).toBeNull();
  await act(async () => answer('no-connection'));
  expect(await screen.findByText(/These are the usual figures/)).toBeOnTheScreen();

  const retry = () => screen.getByRole('button', { name: 'Retry current figures' });
  fireEvent.press(retry());
  expect(await screen.findByText('Retrying…')).toBeOnTheScreen();
  expect(retry()).toBeDisabled();
  await act(async () => answer({ data: { reportWindowHours: 36 } }));
  expect(await screen.findByText(/within 36 hours/)).toBeOnTheScreen();
  expect(screen.queryByTestId('legal-values-error')).toBeNull();
});

it('offers support to those who are signed in, and leads back to where they belong', async () => {
  router.canGoBack.mockReturnValue(false);
  const back = () => fireEvent.press(screen.getByTestId('legal-header-back'));
  open();
  back();
  expect(router.replace).toHaveBeenLastCalledWith('/');
  expect(screen.queryByTestId('legal-questions')).toBeNull();
  signInAs({ role: 'customer' });
  back();
  expect(router.replace).toHaveBeenLastCalledWith('/customer/help');
  fireEvent.press(screen.getByTestId('legal-message-support'));
  expect(router.push).toHaveBeenLastCalledWith('/support');
  signInAs({ role: 'provider' });
  back();
  expect(router.replace).toHaveBeenLastCalledWith('/');
  expect(useAuthStore.getState().isAuthenticated).toBe(true);
  router.canGoBack.mockReturnValue(true);
  await screen.findByTestId('legal-version');
});

it('has the titles beside the text on a wide window', async () => {
  setWidth(800);
  open('privacy');
  const tab = (name: RegExp) => screen.getByRole('tab', { name });
  expect(tab(/^1\. /)).toBeSelected();
  fireEvent.press(tab(/^11\. /));
  fireEvent.press(tab(/^11\. /));
  expect(tab(/^11\. /)).toBeSelected();
  expect(await screen.findByText(/Dalvenora is for adults/)).toBeOnTheScreen();
});
