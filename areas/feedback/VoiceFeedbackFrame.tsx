import type { ReactNode } from 'react';

export function VoiceFeedbackFrame({ children }: { children: ReactNode }) {
  return children;
}
