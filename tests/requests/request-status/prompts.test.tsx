import { fireEvent, screen, waitFor } from '@testing-library/react-native';

import { PostSubmitProfilePrompt } from '@/areas/account/PostSubmitProfilePrompt';
import { RecoveryContactOffer } from '@/areas/sign-in/RecoveryContactOffer';
import { Routes } from '@/constants/routes';
import { useAuthStore } from '@/services/session/auth.store';
import { router } from '@/tests/support/fake-router';
import { fakeService } from '@/tests/support/fake-service';
import { renderApp } from '@/tests/support/render';
import { signInAs } from '@/tests/support/signed-in';

const service = fakeService();

describe('the name', () => {
  const show = (user: { firstName?: string | null; lastName?: string | null }) => {
    signInAs({ role: 'customer', ...user });
    renderApp(<PostSubmitProfilePrompt bookingOwner="u1" />);
  };
  const save = (first: string, last: string) => {
    fireEvent.changeText(screen.getByTestId('post-submit-first-name'), first);
    fireEvent.changeText(screen.getByTestId('post-submit-last-name'), last);
    fireEvent.press(screen.getByTestId('post-submit-save-name'));
  };

  it('is asked for until it is whole, and kept', async () => {
    service.on('PATCH', '/api/v1/auth/me', { data: { firstName: 'Liza', lastName: 'Ramos' } });
    show({ firstName: 'Liza', lastName: ' ' });
    save(' ', ' ');
    expect(screen.getByText('Enter your last name.')).toBeOnTheScreen();
    expect(service.calls).toHaveLength(0);
    save(' ', ' Ramos ');
    await waitFor(() =>
      expect(screen.queryByTestId('post-submit-profile-prompt')).not.toBeOnTheScreen(),
    );
    expect(service.calls[0]?.body).toEqual({ lastName: 'Ramos' });
    expect(useAuthStore.getState().user).toMatchObject({ firstName: 'Liza', lastName: 'Ramos' });
  });

  it('can be tried again when saving fails', async () => {
    service.on('PATCH', '/api/v1/auth/me', 'no-connection');
    show({});
    save('Liza', 'Ramos');
    expect(await screen.findByText('No connection. Try again.')).toBeOnTheScreen();
    expect(useAuthStore.getState().user?.firstName).toBeUndefined();
  });

  it('of somebody else is not asked for', () => {
    signInAs({ id: 'u2', role: 'customer' });
    renderApp(<PostSubmitProfilePrompt bookingOwner="u1" />);
    expect(screen.queryByText(/./)).toBeNull();
  });
});

describe('what the account lacks', () => {
  const account = (signIn: Record<string, unknown>, addresses: unknown[] = [{ id: 'a1' }]) => {
    signInAs({ role: 'customer', firstName: 'Liza', lastName: 'Ramos' });
    service.on('GET', '/api/v1/account/sign-in', { data: signIn });
    service.on('GET', '/api/v1/addresses', { data: addresses });
    service.on('GET', '/api/v1/account/sign-in-methods', {
      data: { connections: [], available: { google: true }, hasPassword: true },
    });
    service.on('GET', '/api/v1/auth/methods', {
      data: {
        phoneOtp: { enabled: true },
        emailCode: { enabled: true },
        social: { google: { enabled: true } },
      },
    });
  };
  const show = () => renderApp(<RecoveryContactOffer bookingOwner="u1" />);
  const settled = () =>
    waitFor(() => expect(service.callsTo('GET', '/api/v1/account/sign-in')).not.toHaveLength(0));

  it.each([
    [
      { phone: { number: '+639170000001' } },
      /access to your phone\.$/,
      'Add a recovery email',
      Routes.AUTH.CHANGE_EMAIL,
    ],
    [
      { email: { address: 'liza@example.com', confirmed: true } },
      /access to your email\.$/,
      'Add a recovery mobile number',
      Routes.AUTH.CHANGE_PHONE,
    ],
  ])('is offered once: %j', async (signIn, line, action, route) => {
    account(signIn);
    const view = show();
    expect(await screen.findByText(line)).toBeOnTheScreen();
    fireEvent.press(await screen.findByText('Finish your profile'));
    expect(await screen.findByText('Add a sign-in method')).toBeOnTheScreen();
    expect(screen.queryByText('Save an address')).toBeNull();
    fireEvent.press(screen.getByText(action));
    expect(router.push).toHaveBeenCalledWith(route);
    expect(screen.queryByTestId('receipt-profile-options')).toBeNull();
    view.unmount();

    service.calls.length = 0;
    show();
    expect(screen.queryByText(/./)).toBeNull();
    expect(service.calls).toHaveLength(0);
  });

  it('is not offered to a shared test account', async () => {
    account({ phone: { number: '+639170000005' }, sharedTestAccount: true }, []);
    show();
    await settled();
    await waitFor(() => expect(service.callsTo('GET', '/api/v1/auth/methods')).toHaveLength(1));
    expect(screen.queryByTestId('receipt-profile-options')).toBeNull();
    expect(service.callsTo('GET', '/api/v1/addresses')).toHaveLength(0);
  });

  it('leaves out the ways of signing in while a change of them waits', async () => {
    const waitingChange = { kind: 'email', effectiveAt: '2030-01-01T00:00:00Z' };
    account({ phone: { number: '+639170000001' }, waitingChange }, []);
    show();
    fireEvent.press(await screen.findByText('Finish your profile'));
    expect(screen.getByText('Save an address')).toBeOnTheScreen();
    expect(screen.queryByText('Add a sign-in method')).toBeNull();
    expect(screen.queryByTestId('request-recovery-offer')).toBeNull();
  });
});
