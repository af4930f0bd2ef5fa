import { act, waitFor } from '@testing-library/react-native';

import { useCustomerRequestSummary } from '@/areas/requests/useCustomerRequestSummary';
import { usePollWhileFocused } from '@/hooks/usePollWhileFocused';
import { connectSocket, disconnectSocket } from '@/services/realtime/socket.service';
import { setAppState } from '@/tests/support/app-state';
import { emitNavigation } from '@/tests/support/fake-router';
import { fakeService } from '@/tests/support/fake-service';
import { realtime } from '@/tests/support/fake-socket';
import { renderAppHook } from '@/tests/support/render';
import { signInAs } from '@/tests/support/signed-in';

const service = fakeService();

beforeEach(() => {
  connectSocket();
  realtime.accept();
});
afterEach(() => act(disconnectSocket));

it('polls only while somebody can see the screen, and by what the socket leaves to do', async () => {
  const { result, rerender } = renderAppHook(
    (props: { enabled?: boolean }) =>
      usePollWhileFocused({ connectedMs: false, disconnectedMs: 30_000, ...props }),
    { initialProps: {} },
  );
  expect(result.current).toBe(false);
  act(() => realtime.drop());
  expect(result.current).toBe(30_000);

  act(() => void emitNavigation('blur'));
  expect(result.current).toBe(false);
  act(() => void emitNavigation('focus'));
  expect(result.current).toBe(30_000);

  await setAppState('inactive');
  expect(result.current).toBe(false);
  await setAppState('active');
  expect(result.current).toBe(30_000);

  rerender({ enabled: false });
  expect(result.current).toBe(false);
});

describe('the count of requests that wait for a decision', () => {
  const SUMMARY = '/api/v1/bookings/requests/summary';

  it('is read anew when a quote arrives, and survives a failed read', async () => {
    signInAs({ role: 'customer' });
    service.on('GET', SUMMARY, { data: { awaitingDecisionCount: 2.7 } });
    const { result } = renderAppHook(useCustomerRequestSummary);
    expect(result.current).toEqual({ awaitingDecisionCount: 0 });
    await waitFor(() => expect(result.current).toEqual({ awaitingDecisionCount: 2 }));

    service.on('GET', SUMMARY, { status: 500 });
    await act(async () => realtime.deliver('quote:received'));
    await waitFor(() => expect(service.calls).toHaveLength(2));
    expect(result.current).toEqual({ awaitingDecisionCount: 2 });

    service.on('GET', SUMMARY, { data: { awaitingDecisionCount: '3' } });
    await act(async () => realtime.deliver('request:updated'));
    await waitFor(() => expect(result.current).toEqual({ awaitingDecisionCount: 0 }));
  });

  it('is nobody’s business but the customer’s', async () => {
    signInAs({ role: 'provider' });
    const { result } = renderAppHook(useCustomerRequestSummary);
    await act(async () => realtime.deliver('quote:received'));
    expect(result.current).toEqual({ awaitingDecisionCount: 0 });
    expect(service.calls).toEqual([]);
  });
});
