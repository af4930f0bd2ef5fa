import { onlineManager } from '@tanstack/react-query';

import { isOnline, subscribeToNetworkState } from '@/platform/network-state';

/** Tells the query cache whether the phone has a network. Returns a function that stops it. */
export const installNetworkState = (): (() => void) =>
  subscribeToNetworkState((state) => onlineManager.setOnline(isOnline(state)));
