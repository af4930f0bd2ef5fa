import type { ViewStyle } from 'react-native';

import { obColors, obRadius } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';

/** How a part of the form stands: done, still needed, or missing after a press on Send. */
export type Edge = 'filled' | 'needed' | 'error';

export const edgeOf = (ok: boolean, showErrors: boolean): Edge =>
  ok ? 'filled' : showErrors ? 'error' : 'needed';

const BORDERS: Readonly<Record<Edge, ViewStyle>> = {
  needed: { borderColor: obColors.action, borderStyle: 'dashed', borderWidth: borderWidth.thick },
  error: { borderColor: obColors.danger, borderStyle: 'solid', borderWidth: borderWidth.thick },
  filled: { borderColor: obColors.line, borderStyle: 'solid', borderWidth: borderWidth.thin },
};

/** The border around a part of the form. What it loses in width its padding gains, so that nothing moves. */
export function frameStyle(edge: Edge, padding: number = spacing.md): ViewStyle {
  const thinner = edge === 'filled' ? borderWidth.thick - borderWidth.thin : 0;
  return { ...BORDERS[edge], borderRadius: obRadius.card, padding: padding + thinner };
}

export function inputEdgeStyle(edge: Edge): ViewStyle {
  return edge === 'filled' ? { ...BORDERS.filled, borderColor: obColors.inputEdge } : BORDERS[edge];
}
