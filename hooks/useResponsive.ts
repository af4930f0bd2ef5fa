import { useWindowDimensions } from 'react-native';

import { type Breakpoint, breakpointFor } from '@/constants/layout-metrics';

type ResponsiveInfo = {
  width: number;
  breakpoint: Breakpoint;
  isPhone: boolean;
  isTablet: boolean;
  isDesktop: boolean;
};

export function useResponsive(): ResponsiveInfo {
  const { width } = useWindowDimensions();
  const breakpoint = breakpointFor(width);
  return {
    width,
    breakpoint,
    isPhone: breakpoint === 'phone',
    isTablet: breakpoint === 'tablet',
    isDesktop: breakpoint === 'desktop',
  };
}
