import { borderWidth, spacing } from '@/components/theme/tokens';
import { DESKTOP_MIN_WIDTH, TABLET_MIN_WIDTH } from '@/constants/layout-metrics';

export const obColors = {
  blue: '#003D9B',
  action: '#003D9B',
  actionPressed: '#002C75',
  headerInk: '#FFFFFF',
  soft: '#EDF3FD',
  oat: '#F5EBD6',
  oatInk: '#685329',
  sage: '#E6F2EC',
  sageInk: '#28604A',
  ink: '#172638',
  inkBody: '#536175',
  inkMuted: '#5B687A',
  page: '#F1F4F8',
  surface: '#FFFFFF',
  card: '#F6F8FC',
  line: '#E8EDF3',
  inputEdge: '#8996A7',
  success: '#E4F1E9',
  successInk: '#28603F',
  danger: '#A32321',
  star: '#8B6509',
  disabled: '#DDE3EC',
  disabledInk: '#536175',
  scrim: 'rgba(23, 38, 56, 0.48)',
} as const;

/** The family names under which the font files are registered at start. */
export const obFontName = {
  regular: 'Inter-Regular',
  semiBold: 'Inter-SemiBold',
  bold: 'Inter-Bold',
  extraBold: 'Inter-ExtraBold',
} as const;

export const obFont = obFontName;

/** The face is the weight: no style carries a `fontWeight`, or Android would thicken a bold face once more. */
export const obType = {
  headline: { fontFamily: obFont.bold, fontSize: 30, lineHeight: 34, letterSpacing: -1.15 },
  title: { fontFamily: obFont.bold, fontSize: 18, lineHeight: 24 },
  titleLarge: { fontFamily: obFont.bold, fontSize: 22, lineHeight: 28 },
  body: { fontFamily: obFont.regular, fontSize: 15, lineHeight: 22 },
  bodyStrong: { fontFamily: obFont.semiBold, fontSize: 15, lineHeight: 22 },
  label: { fontFamily: obFont.bold, fontSize: 14, lineHeight: 18 },
  meta: { fontFamily: obFont.regular, fontSize: 14, lineHeight: 20 },
  metaStrong: { fontFamily: obFont.semiBold, fontSize: 14, lineHeight: 20 },
  small: { fontFamily: obFont.regular, fontSize: 13, lineHeight: 18 },
  button: { fontFamily: obFont.bold, fontSize: 15, lineHeight: 20 },
  tag: {
    fontFamily: obFont.bold,
    fontSize: 13,
    lineHeight: 16,
    letterSpacing: 0.8,
    textTransform: 'uppercase',
  },
  count: { fontFamily: obFont.bold, fontSize: 11, lineHeight: 14 },
  wordmark: { fontFamily: obFont.extraBold, fontSize: 24, letterSpacing: -0.84 },
  country: { fontFamily: obFont.extraBold, fontSize: 12 },
} as const;

export const obRadius = {
  button: 12,
  search: 12,
  photo: 12,
  field: 10,
  card: 16,
  cardLarge: 18,
  tag: 7,
  round: 9999,
} as const;

export const obSize = {
  target: 44,
  button: 48,
  gutter: 20,
  gutterNarrow: 16,
} as const;

const box = { borderRadius: obRadius.card, padding: spacing.base } as const;

/** What sets something apart on a page: a pale ground, an edge, or both. */
export const obBox = {
  soft: { ...box, backgroundColor: obColors.soft },
  card: { ...box, backgroundColor: obColors.card },
  edged: { ...box, borderColor: obColors.line, borderWidth: borderWidth.thin },
} as const;

/** Size of the country suffix after the wordmark, as a share of the wordmark's size. */
export const OB_COUNTRY_SHARE = 0.5;

/** Components that serve both looks draw the standard one unless a caller asks for this. */
export type Appearance = 'default' | 'original-blue';

/** Narrower phones give up some of the room at the sides. */
export const NARROW_WIDTH = 360;

export const phoneGutter = (width: number): number =>
  width < NARROW_WIDTH ? obSize.gutterNarrow : obSize.gutter;

/** For pages that keep more room at their sides in a wide window. */
export function pageGutter(width: number): number {
  if (width >= DESKTOP_MIN_WIDTH) return 32;
  return width >= TABLET_MIN_WIDTH ? 24 : phoneGutter(width);
}
