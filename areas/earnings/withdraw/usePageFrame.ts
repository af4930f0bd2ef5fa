import type { ViewStyle } from 'react-native';

import { EARNINGS_WIDTHS, earningsLayout } from '@/areas/earnings/earnings-layout';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';

/** The width of a page's content, and the room at its sides. */
export function usePageFrame(kind: 'workspace' | 'form' | 'list'): ViewStyle {
  const { isDesktop, isTablet } = useResponsive();
  const gutter = usePhoneGutter();
  const { desktopPadding, tabletPadding } = EARNINGS_WIDTHS;
  const widePadding = isDesktop ? desktopPadding : tabletPadding;
  return {
    ...earningsLayout.content(isDesktop, isTablet, kind),
    paddingHorizontal: isDesktop || isTablet ? widePadding : gutter,
  };
}
