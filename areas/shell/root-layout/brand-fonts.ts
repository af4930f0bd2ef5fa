import { obFontName } from '@/components/theme/original-blue';
import { loadFonts, type FontSources } from '@/platform/fonts';
import { withinTime } from '@/utils/time-limit';

/** The longest that the start of the app waits for its typeface. */
const FONT_LOAD_WAIT_MS = 2500;

const INTER_FONT_SOURCES: FontSources = {
  [obFontName.regular]: require('@/assets/fonts/Inter-Regular.ttf'),
  [obFontName.semiBold]: require('@/assets/fonts/Inter-SemiBold.ttf'),
  [obFontName.bold]: require('@/assets/fonts/Inter-Bold.ttf'),
  [obFontName.extraBold]: require('@/assets/fonts/Inter-ExtraBold.ttf'),
};

/** Resolves to whether the typeface was there in time; a slow load goes on behind the app. */
export async function loadBrandFonts(
  onFailure?: (error: unknown) => void,
  waitMs = FONT_LOAD_WAIT_MS,
): Promise<boolean> {
  const loaded = loadFonts(INTER_FONT_SOURCES).then(
    () => true,
    (error: unknown) => {
      onFailure?.(error);
      return false;
    },
  );
  return withinTime(loaded, waitMs, false);
}
