import type { ReactNode } from 'react';

/** Around the app's whole content. Every build shows the phone's layout, so it adds nothing. */
export function WebAppFrame({ children }: { children: ReactNode }) {
  return children;
}
