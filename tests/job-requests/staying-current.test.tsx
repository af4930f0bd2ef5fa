import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { AppState, type AppStateStatus } from 'react-native';

import { useCustomerRequestSummary } from '@/hooks/useCustomerRequestSummary';
import { usePollWhileFocused } from '@/hooks/usePollWhileFocused';
import { useAuthStore } from '@/stores/auth.store';
import { emitNavigation } from '@/tests/support/fake-router';
import { fakeService } from '@/tests/support/fake-service';

jest.mock('expo-router', () => jest.requireActual('@/tests/support/fake-router'));

const mockSocket = { connected: true, listeners: new Map<string, () => void>() };
jest.mock('@/hooks/useSocketEvent', () => ({
  useSocketConnected: () => mockSocket.connected,
  useSocketEvent: (name: string | null, listener: () => void) =>
    name && mockSocket.listeners.set(name, listener),
}));

const service = fakeService();
let changeAppState: (state: AppStateStatus) => void = () => {};

beforeEach(() => {
  mockSocket.connected = true;
  mockSocket.listeners.clear();
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_name, listener) => {
    changeAppState = (state) => act(() => listener(state));
    return { remove: jest.fn() };
  });
});
afterEach(() => jest.restoreAllMocks());

it('polls only while somebody can see the screen, and by what the socket leaves to do', () => {
  const { result, rerender } = renderHook(
    (props: { enabled?: boolean }) =>
      usePollWhileFocused({ connectedMs: false, disconnectedMs: 30_000, ...props }),
    { initialProps: {} },
  );
  expect(result.current).toBe(false);
  mockSocket.connected = false;
  rerender({});
  expect(result.current).toBe(30_000);

  act(() => void emitNavigation('blur'));
  expect(result.current).toBe(false);
  act(() => void emitNavigation('focus'));
  expect(result.current).toBe(30_000);

  changeAppState('inactive');
  expect(result.current).toBe(false);
  changeAppState('active');
  expect(result.current).toBe(30_000);

  rerender({ enabled: false });
  expect(result.current).toBe(false);
});

describe('the count of requests that wait for a decision', () => {
  const render = () => {
    const client = new QueryClient({
      defaultOptions: { queries: { retry: false, gcTime: Infinity } },
    });
    const wrapper = ({ children }: { children: ReactNode }) => (
      <QueryClientProvider client={client}>{children}</QueryClientProvider>
    );
    return renderHook(() => useCustomerRequestSummary(), { wrapper });
  };
  const signIn = (role: 'customer' | 'provider') =>
    act(() => useAuthStore.setState({ isAuthenticated: true, user: { id: 'u1', role } }));

  it('is read anew when a quote arrives, and survives a failed read', async () => {
    signIn('customer');
    service.on('GET', '/api/v1/bookings/requests/summary', {
      data: { awaitingDecisionCount: 2.7 },
    });
    const { result } = render();
    expect(result.current).toEqual({ awaitingDecisionCount: 0 });
    await waitFor(() => expect(result.current).toEqual({ awaitingDecisionCount: 2 }));

    service.on('GET', '/api/v1/bookings/requests/summary', { status: 500 });
    await act(async () => mockSocket.listeners.get('quote:received')?.());
    await waitFor(() => expect(service.calls).toHaveLength(2));
    expect(result.current).toEqual({ awaitingDecisionCount: 2 });

    service.on('GET', '/api/v1/bookings/requests/summary', {
      data: { awaitingDecisionCount: '3' },
    });
    await act(async () => mockSocket.listeners.get('request:updated')?.());
    await waitFor(() => expect(result.current).toEqual({ awaitingDecisionCount: 0 }));
  });

  it('is nobody’s business but the customer’s', () => {
    signIn('provider');
    expect(render().result.current).toEqual({ awaitingDecisionCount: 0 });
    expect(service.calls).toEqual([]);
    expect(mockSocket.listeners.size).toBe(0);
  });
});
