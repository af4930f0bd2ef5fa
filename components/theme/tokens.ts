import { StyleSheet } from 'react-native';

const palette = {
  white: '#FFFFFF',
  black: '#000000',
  page: '#F5F6F8',
  wash: '#ECEEF2',
  separator: '#D7DADF',
  outline: '#C9CED6',
  borderInput: '#6F7789',
  disabled: '#8D8D8D',
  ink: '#161616',
  inkSecondary: '#525252',
  inkTertiary: '#646464',
  brand: '#003D9B',
  action: '#003D9B',
  actionSoft: '#E7EEFF',
  highlight: '#E6C600',
  highlightPressed: '#CCB000',
  highlightDeep: '#7A6800',
  bubbleIncoming: '#E9E9EB',
  success: '#006844',
  successBg: '#DEFBE6',
  warning: '#8A4B00',
  warningBg: '#FCF4D6',
  danger: '#B42318',
  dangerBg: '#FFF1F1',
  info: '#0043CE',
  infoBg: '#EDF5FF',
  teal: '#0E7C7B',
  purple: '#6929C4',
  actionHover: '#00348A',
  actionPressed: '#002C75',
  onInverseAction: '#A6C8FF',
  scrim: 'rgba(22,22,22,0.48)',
  actionAreaFill: 'rgba(0,61,155,0.12)',
} as const;

export const colors = {
  // Page and surfaces
  canvas: palette.page,
  pageAlt: palette.page,
  background: palette.page,
  surfaceMuted: palette.page,
  surface: palette.white,
  white: palette.white,
  wash: palette.wash,
  backgroundSecondary: palette.wash,
  // Lines
  separator: palette.separator,
  divider: palette.separator,
  fillDisabled: palette.separator,
  outline: palette.outline,
  border: palette.outline,
  borderInput: palette.borderInput,
  outlineStrong: palette.borderInput,
  // Text
  text: palette.ink,
  textSecondary: palette.inkSecondary,
  textTertiary: palette.inkTertiary,
  textDisabled: palette.disabled,
  onHighlight: palette.ink,
  inverse: palette.ink,
  onInverse: palette.white,
  onInverseAction: palette.onInverseAction,
  // Action
  brand: palette.brand,
  action: palette.action,
  actionText: palette.action,
  focusRing: palette.action,
  primary: palette.action,
  secondary: palette.action,
  actionSoft: palette.actionSoft,
  primaryLight: palette.actionSoft,
  actionHover: palette.actionHover,
  actionPressed: palette.actionPressed,
  primaryDark: palette.actionPressed,
  secondaryDark: palette.actionPressed,
  actionAreaFill: palette.actionAreaFill,
  // Highlight
  highlight: palette.highlight,
  highlightPressed: palette.highlightPressed,
  highlightDeep: palette.highlightDeep,
  // States: the plain names are inks and strong fills, the Light names pale fills
  success: palette.success,
  successDark: palette.success,
  successLight: palette.successBg,
  warning: palette.warning,
  warningDark: palette.warning,
  warningLight: palette.warningBg,
  danger: palette.danger,
  accent: palette.danger,
  error: palette.danger,
  errorLight: palette.dangerBg,
  info: palette.info,
  infoDark: palette.info,
  infoLight: palette.infoBg,
  // Counters and chat
  badge: palette.danger,
  badgeText: palette.white,
  bubbleIncoming: palette.bubbleIncoming,
  // Overlays
  scrim: palette.scrim,
  shadow: palette.black,
  // Stars that are being given, where no word beside them says how many; `RatingStar` has its own colour
  rating: palette.ink,
  // Provider tiers
  tierFounding: palette.teal,
  tierNew: palette.inkSecondary,
  tierVerified: palette.info,
  tierPro: palette.purple,
  tierElite: palette.highlight,
  // Booking stages
  statusPending: palette.warning,
  statusConfirmed: palette.info,
  statusInProgress: palette.success,
  statusCompleted: palette.success,
  statusDisputed: palette.danger,
  statusCancelled: palette.inkSecondary,
} as const;

export type StatusTone = 'success' | 'warning' | 'danger' | 'info' | 'neutral' | 'action';

export const statusColors: Readonly<
  Record<StatusTone, Readonly<{ fg: string; bg: string; dot: string }>>
> = {
  success: { fg: palette.success, bg: palette.successBg, dot: palette.success },
  warning: { fg: palette.warning, bg: palette.warningBg, dot: palette.warning },
  danger: { fg: palette.danger, bg: palette.dangerBg, dot: palette.danger },
  info: { fg: palette.info, bg: palette.infoBg, dot: palette.info },
  neutral: { fg: palette.inkSecondary, bg: palette.wash, dot: palette.borderInput },
  action: { fg: palette.action, bg: palette.actionSoft, dot: palette.action },
};

/** Every service category is drawn with this one tint. */
export const categoryTint = { bg: colors.wash, fg: colors.action } as const;

export const spacing = {
  xs: 4,
  sm: 8,
  md: 12,
  base: 16,
  lg: 24,
  xl: 32,
  xxl: 48,
  xxxl: 64,
} as const;

type Weight = '400' | '500' | '600' | '700';

function textStyle<W extends Weight>(fontSize: number, fontWeight: W, lineHeight: number) {
  return { fontSize, fontWeight, lineHeight } as const;
}

export const typography = {
  largeTitle: textStyle(28, '700', 34),
  title: textStyle(20, '600', 26),
  headline: textStyle(17, '600', 22),
  body: textStyle(16, '400', 22),
  subhead: textStyle(14, '400', 20),
  footnote: textStyle(13, '400', 18),
  caption: textStyle(12, '500', 16),
  amount: textStyle(32, '700', 38),
  amountSmall: textStyle(17, '600', 22),
  h1: textStyle(28, '700', 34),
  h2: textStyle(20, '600', 26),
  h3: textStyle(17, '600', 22),
  bodySmall: textStyle(14, '400', 20),
  button: textStyle(16, '600', 20),
  price: textStyle(24, '700', 30),
  priceSmall: textStyle(17, '600', 22),
  dialogTitle: textStyle(20, '600', 26),
  rowTitle: textStyle(17, '500', 22),
  rowTitleStrong: textStyle(17, '700', 22),
  paragraph: textStyle(16, '400', 24),
  label: textStyle(14, '500', 20),
  sectionLabel: textStyle(14, '600', 20),
} as const;

export const elevation = {
  none: {},
  raised: {
    shadowColor: palette.ink,
    shadowOpacity: 0.12,
    shadowRadius: 24,
    shadowOffset: { width: 0, height: 8 },
    elevation: 8,
  },
  sheet: {
    shadowColor: palette.ink,
    shadowOpacity: 0.12,
    shadowRadius: 24,
    shadowOffset: { width: 0, height: -8 },
    elevation: 16,
  },
} as const;

export const borderRadius = {
  sm: 6,
  md: 12,
  lg: 16,
  xl: 16,
  sheet: 24,
  full: 9999,
} as const;

export const borderWidth = {
  hairline: StyleSheet.hairlineWidth,
  thin: 1,
  thick: 2,
} as const;

export const layout = {
  headerHeight: 56,
  tabBarHeight: 56,
  rowMinHeight: 56,
  rowMinHeightWithPhoto: 72,
  gutter: 16,
  gutterTablet: 24,
  gutterDesktop: 40,
  minTarget: 44,
  buttonHeight: { lg: 52, md: 48, sm: 44 },
  inputHeight: 48,
  pickerRowHeight: 64,
  chipHeight: 36,
  viewTabsHeight: 44,
  segmentedHeight: 44,
  contentMaxDesktop: 1440,
  listPaneWidth: 420,
  inboxPaneWidth: 360,
  railWidth: 360,
  quoteRailWidth: 400,
  formMaxWidth: 640,
  readingMaxWidth: 720,
  listMaxWidth: 1200,
  bubbleMaxWidth: 520,
  toastMaxWidth: 400,
  dialogWidth: { phone: 320, desktop: 400 },
} as const;
