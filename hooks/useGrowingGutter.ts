import { phoneGutter } from '@/components/theme/original-blue';
import { byBreakpoint, useResponsive } from '@/hooks/useResponsive';

/** The room at the sides of a page that has more of it in a wider window. */
export function useGrowingGutter(): number {
  const { width, breakpoint } = useResponsive();
  return byBreakpoint(breakpoint, { phone: phoneGutter(width), tablet: 24, desktop: 32 });
}
