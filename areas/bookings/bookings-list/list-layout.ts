import { NARROW_WIDTH, pageGutter } from '@/components/theme/original-blue';
import { layout } from '@/components/theme/tokens';
import { TABLET_MIN_WIDTH } from '@/constants/layout-metrics';

/** Between two cards, in both directions. */
export const CARD_GAP = 16;

const TWO_COLUMNS_FROM = 820;
const SINGLE_CARD_MAX = 680;

/** How the window's width arranges the list. */
export function listLayout(width: number, cardCount: number) {
  const gutter = pageGutter(width);
  const columns = width >= TWO_COLUMNS_FROM && cardCount >= 2 ? 2 : 1;
  const halfOfTheList = Math.floor(
    (Math.min(width, layout.listMaxWidth) - 2 * gutter - CARD_GAP) / 2,
  );
  const singleMax = width >= TABLET_MIN_WIDTH ? SINGLE_CARD_MAX : undefined;
  return {
    gutter,
    columns,
    cardMaxWidth: columns === 2 ? halfOfTheList : singleMax,
    photoWidth: width < NARROW_WIDTH ? 80 : 96,
  };
}
