import { isOnline, subscribeToNetworkState } from '@/platform/network-state';

/** Tells each time the phone is online again after it was not. Returns the function that ends it. */
export function watchNetworkBack(onBack: () => void): () => void {
  let isLost = false;
  return subscribeToNetworkState((state) => {
    if (!isOnline(state)) {
      isLost = true;
    } else if (isLost && state.isConnected) {
      isLost = false;
      onBack();
    }
  });
}
