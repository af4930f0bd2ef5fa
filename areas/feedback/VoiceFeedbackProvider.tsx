import type { ReactNode } from 'react';

export function VoiceFeedbackProvider({ children }: { children: ReactNode }) {
  return children;
}
