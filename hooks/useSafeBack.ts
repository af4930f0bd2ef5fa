import { useRouter } from 'expo-router';
import { useCallback } from 'react';

import { safeBack } from '@/utils/safe-back';

/** The same callback for as long as the router and the fallback stay the same. */
export function useSafeBack(fallback: string): () => void {
  const router = useRouter();
  return useCallback(() => safeBack(router, fallback), [router, fallback]);
}
