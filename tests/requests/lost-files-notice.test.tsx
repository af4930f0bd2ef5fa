import { act } from '@testing-library/react-native';

import { noteLostFiles, useLostFilesNotice } from '@/areas/requests/useLostFilesNotice';
import { useToastStore } from '@/stores/toast.store';
import { fakeService } from '@/tests/support/fake-service';
import { renderApp } from '@/tests/support/render';
import { signInAs } from '@/tests/support/signed-in';

fakeService();

/** The request's page, with Home below it. */
function Screens() {
  useLostFilesNotice();
  useLostFilesNotice('b1');
  return null;
}

test('the notice comes at each start of the app until it has stood there for its time', () => {
  const start = () => {
    useToastStore.setState(useToastStore.getInitialState());
    return renderApp(<Screens />);
  };
  signInAs({ id: 'u1', role: 'customer' });
  noteLostFiles('u1', 'b1');
  start().unmount();
  const { unmount } = start();
  expect(useToastStore.getState().visible).toBe(true);
  act(() => useToastStore.getState().hide());
  unmount();
  start();
  expect(useToastStore.getState().visible).toBe(false);
});
