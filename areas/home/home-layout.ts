import { useWindowDimensions } from 'react-native';

import { NARROW_WIDTH, pageGutter } from '@/components/theme/original-blue';
import { useResponsive } from '@/hooks/useResponsive';

/** Between two tiles, in both directions. */
export const TILE_GAP = 12;
export const TILE_LABEL_MAX_FONT_SCALE = 1.3;
/** The widest that the search box and the active card are drawn. */
export const NARROW_MAX = 640;

const MIN_PHONE_TILE = 88;
const WIDE_FROM = 960;
const PANEL_MAX = 1280;
const TABLET_CONTENT_MAX = 920;
const QUOTES_BESIDE_STORY_FROM = 680;
const OFFERS_BESIDE_HISTORY_FROM = 760;

/** Three tiles in a row while their names have room, else two. */
export function phoneTileColumns(width: number, fontScale = 1): 2 | 3 {
  const scale = Number.isFinite(fontScale)
    ? Math.min(Math.max(fontScale, 1), TILE_LABEL_MAX_FONT_SCALE)
    : 1;
  const tile = (width - 2 * pageGutter(width) - 2 * TILE_GAP) / 3;
  return tile >= MIN_PHONE_TILE * scale ? 3 : 2;
}

/** The centred panel that holds Home on a wide screen. */
export const homePanelWidth = (width: number): number =>
  Math.max(0, Math.min(PANEL_MAX, width - 64));

/** How the window's width and the text size arrange Home. */
export function useHomeLayout() {
  const { width, isPhone, isDesktop } = useResponsive();
  const { fontScale } = useWindowDimensions();
  const isWide = isDesktop || width >= WIDE_FROM;
  const gutter = pageGutter(width);
  const undividedWidth = isPhone ? width : Math.min(width, TABLET_CONTENT_MAX);
  const panel = isDesktop ? homePanelWidth(width) : undividedWidth;

  return {
    isDesktop,
    gutter,
    /** The page without the empty margins of a wide window, but with its gutters. */
    panel,
    contentWidth: isDesktop ? Math.min(NARROW_MAX, panel - 2 * gutter) : width - 2 * gutter,
    columns: isWide ? 6 : isPhone ? phoneTileColumns(width, fontScale) : 4,
    tileCount: isWide ? 12 : isPhone ? 6 : 8,
    /** The brand without its word mark's full size. */
    compactBrand: isPhone && width < NARROW_WIDTH,
    quotesBesideStory: isDesktop || width >= QUOTES_BESIDE_STORY_FROM,
    offersBesideHistory: isDesktop || width >= OFFERS_BESIDE_HISTORY_FROM,
  };
}

export type HomeLayout = ReturnType<typeof useHomeLayout>;
