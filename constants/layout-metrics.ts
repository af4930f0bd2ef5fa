export const TABLET_MIN_WIDTH = 700;
export const DESKTOP_MIN_WIDTH = 1000;

export type Breakpoint = 'phone' | 'tablet' | 'desktop';

export function breakpointFor(width: number): Breakpoint {
  if (width >= DESKTOP_MIN_WIDTH) return 'desktop';
  return width >= TABLET_MIN_WIDTH ? 'tablet' : 'phone';
}

export function byBreakpoint<T>(
  breakpoint: Breakpoint,
  values: Readonly<Record<Breakpoint, T>>,
): T {
  if (breakpoint === 'desktop') return values.desktop;
  return breakpoint === 'tablet' ? values.tablet : values.phone;
}

const TAB_BAR_CONTENT_HEIGHT = 56;
const TAB_LABEL_LINE_HEIGHT = 16;
/** Tab labels follow the system's font size up to here, and the bar grows with them. */
export const TAB_LABEL_MAX_FONT_SCALE = 1.3;

function tabLabelFontScale(fontScale: number): number {
  if (!Number.isFinite(fontScale)) return 1;
  return Math.min(Math.max(fontScale, 1), TAB_LABEL_MAX_FONT_SCALE);
}

function tabBarContentHeightFor(fontScale = 1): number {
  const growth = TAB_LABEL_LINE_HEIGHT * (tabLabelFontScale(fontScale) - 1);
  // 16 × 0.25 can come out a hair above 4, which must not cost a whole unit.
  return TAB_BAR_CONTENT_HEIGHT + Math.ceil(growth - 1e-9);
}

export function tabBarHeightFor(bottomInset: number, fontScale = 1): number {
  const inset = Number.isFinite(bottomInset) && bottomInset > 0 ? bottomInset : 0;
  return tabBarContentHeightFor(fontScale) + inset;
}

/** For every keyboard-avoiding container: its content ends above the keyboard. */
export const KEYBOARD_AVOIDING_BEHAVIOR = 'padding';
