import { notifyManager, QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, render, renderHook } from '@testing-library/react-native';
import * as React from 'react';
import type { PropsWithChildren, ReactElement } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';

const react = React as unknown as {
  __CLIENT_INTERNALS_DO_NOT_USE_OR_WARN_USERS_THEY_CANNOT_UPGRADE: { actQueue: unknown };
};

/** An act that begins while another one is still drawing would end that one too early. */
function drawAtOnce(update: () => void): void {
  const { actQueue } = react.__CLIENT_INTERNALS_DO_NOT_USE_OR_WARN_USERS_THEY_CANNOT_UPGRADE;
  if (actQueue === null) act(update);
  else update();
}

// The cache tells its readers at once, and they are drawn before the test goes on: what was read is on the screen.
notifyManager.setScheduler((tell) => void Promise.resolve().then(tell));
notifyManager.setNotifyFunction(drawAtOnce);
notifyManager.setBatchNotifyFunction(drawAtOnce);

const PHONE = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 47, left: 0, right: 0, bottom: 34 },
};

/** Reads are tried once, so that failures show at once. */
export const newQueryClient = () =>
  new QueryClient({
    defaultOptions: {
      queries: { retry: false, gcTime: Infinity, networkMode: 'always' },
      mutations: { networkMode: 'always', gcTime: Infinity },
    },
  });

const wrapperFor = (queryClient: QueryClient) =>
  function App({ children }: PropsWithChildren) {
    return (
      <SafeAreaProvider initialMetrics={PHONE}>
        <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
      </SafeAreaProvider>
    );
  };

/** Draws a screen as the app would, on a phone of ordinary size. */
export function renderApp(element: ReactElement, queryClient = newQueryClient()) {
  return { ...render(element, { wrapper: wrapperFor(queryClient) }), queryClient };
}

/** Runs a hook as a screen of the app would. */
export function renderAppHook<Result, Props>(
  hook: (props: Props) => Result,
  {
    queryClient = newQueryClient(),
    ...options
  }: { queryClient?: QueryClient; initialProps?: Props } = {},
) {
  return { ...renderHook(hook, { wrapper: wrapperFor(queryClient), ...options }), queryClient };
}
