import { NARROW_WIDTH, phoneGutter } from '@/components/theme/original-blue';
import { useResponsive } from '@/hooks/useResponsive';

const CARDS_FROM = 680;
const THREE_COLUMNS_FROM = 1020;
const CONTENT_MAX = 1240;
const PILL_MAX = 320;

/** How the window's width arranges the list of services. */
function servicesLayout(width: number, isDesktop: boolean) {
  const gutter = isDesktop ? 32 : width >= CARDS_FROM ? 24 : phoneGutter(width);
  const columns = width >= THREE_COLUMNS_FROM ? 3 : width >= CARDS_FROM ? 2 : 1;
  return {
    gutter,
    columns,
    photoWidth: width < NARROW_WIDTH || columns === 3 ? 96 : 112,
    contentWidth: columns > 1 ? Math.min(width, CONTENT_MAX) : width,
    pillMaxWidth: Math.min(PILL_MAX, width - 2 * gutter),
    /** The page lies on a panel of its own. */
    hasPanel: isDesktop,
  };
}

export type ServicesLayout = ReturnType<typeof servicesLayout>;

export function useServicesLayout(): ServicesLayout {
  const { width, isDesktop } = useResponsive();
  return servicesLayout(width, isDesktop);
}
