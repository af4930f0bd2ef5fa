import type { ViewStyle } from 'react-native';

import { earningsLayout, type EarningsScreenKind } from '@/areas/earnings/earnings-layout';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';

/** The width of a page's content, and the room at its sides. */
export function usePageFrame(kind: EarningsScreenKind): ViewStyle {
  const { isDesktop, isTablet } = useResponsive();
  const gutter = usePhoneGutter();
  return earningsLayout.content(isDesktop, isTablet, kind) ?? { paddingHorizontal: gutter };
}
