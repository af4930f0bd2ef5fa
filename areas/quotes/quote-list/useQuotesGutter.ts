import { phoneGutter } from '@/components/theme/original-blue';
import { byBreakpoint, useResponsive } from '@/hooks/useResponsive';

/** The room at the sides of the quotes. */
export function useQuotesGutter(): number {
  const { width, breakpoint } = useResponsive();
  return byBreakpoint(breakpoint, { phone: phoneGutter(width), tablet: 24, desktop: 32 });
}
