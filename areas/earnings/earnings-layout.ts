/** How wide the earnings and payout screens are where there is more room than on a phone. */
import type { ViewStyle } from 'react-native';

export const EARNINGS_WIDTHS = {
  tablet: 720,
  /** Two columns. */
  workspace: 1360,
  form: 640,
  list: 720,
  desktopPadding: 40,
  tabletPadding: 24,
  sideBySideMin: 936,
} as const;

export type EarningsScreenKind = 'workspace' | 'form' | 'list';

const frame = (width: number, padding: number): ViewStyle => ({
  alignSelf: 'center',
  maxWidth: width + 2 * padding,
  paddingHorizontal: padding,
  width: '100%',
});

export const earningsLayout = {
  /** Around all that a screen shows under its header; nothing on a phone. */
  content(
    isDesktop: boolean,
    isTablet: boolean,
    kind: EarningsScreenKind = 'workspace',
  ): ViewStyle | undefined {
    const { desktopPadding, tablet, tabletPadding } = EARNINGS_WIDTHS;
    if (isDesktop) return frame(EARNINGS_WIDTHS[kind], desktopPadding);
    return isTablet ? frame(tablet, tabletPadding) : undefined;
  },
  /** Whether there is room for two columns. */
  sideBySide: (isDesktop: boolean, width: number): boolean =>
    isDesktop && width >= EARNINGS_WIDTHS.sideBySideMin,
};
