import { addEventListener } from '@react-native-community/netinfo';
import { useEffect, useState } from 'react';

/** Null where the phone doesn't know (yet). */
export type NetworkState = { isConnected: boolean | null; isInternetReachable: boolean | null };

/** Reports the present state soon after the call, then each change. Returns the function that ends it. */
export function subscribeToNetworkState(listener: (state: NetworkState) => void): () => void {
  return addEventListener(({ isConnected, isInternetReachable }) =>
    listener({ isConnected, isInternetReachable }),
  );
}

/** Only a phone that says so is offline: not knowing counts as online. */
export const isOnline = ({ isConnected, isInternetReachable }: NetworkState): boolean =>
  isConnected !== false && isInternetReachable !== false;

export function useIsOnline(): boolean {
  const [online, setOnline] = useState(true);
  useEffect(() => subscribeToNetworkState((state) => setOnline(isOnline(state))), []);
  return online;
}
