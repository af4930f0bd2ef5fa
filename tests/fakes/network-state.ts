import { act } from '@testing-library/react-native';
import { useEffect, useState } from 'react';

import type { NetworkState } from '../../platform/network-state';

export type { NetworkState };

const ONLINE: NetworkState = { isConnected: true, isInternetReachable: true };

let current = ONLINE;
const listeners = new Set<(state: NetworkState) => void>();

beforeEach(() => {
  current = ONLINE;
});

export function subscribeToNetworkState(listener: (state: NetworkState) => void): () => void {
  listeners.add(listener);
  listener(current);
  return () => void listeners.delete(listener);
}

export const isOnline = ({ isConnected, isInternetReachable }: NetworkState): boolean =>
  isConnected !== false && isInternetReachable !== false;

export function useIsOnline(): boolean {
  const [online, setOnline] = useState(true);
  useEffect(() => subscribeToNetworkState((state) => setOnline(isOnline(state))), []);
  return online;
}

/** Makes the phone report a new state of its network. */
export function setNetworkState(state: Partial<NetworkState>): void {
  current = { ...current, ...state };
  act(() => listeners.forEach((listener) => listener(current)));
}

export const networkListenerCount = () => listeners.size;
