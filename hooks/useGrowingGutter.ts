import { pageGutter } from '@/components/theme/original-blue';
import { useResponsive } from '@/hooks/useResponsive';

/** The room at the sides of a page that has more of it in a wider window. */
export const useGrowingGutter = (): number => pageGutter(useResponsive().width);
