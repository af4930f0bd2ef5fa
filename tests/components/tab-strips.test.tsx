import { fireEvent, render, screen } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';

import { ObPillRow, pillRowHasMoreRight } from '@/components/ObPillRow';
import { SegmentedControl } from '@/components/SegmentedControl';
import { ViewTabs } from '@/components/ViewTabs';
import {
  segmentedFontScale,
  segmentedLabelFontSize,
  segmentLabelWidth,
  wrappingFontScale,
} from '@/utils/tab-labels';

const LEGAL = [
  { value: 'terms', label: 'Terms of Service' },
  { value: 'privacy', label: 'Privacy Policy' },
];
const LABELS = LEGAL.map(({ label }) => label);
const hidden = { includeHiddenElements: true };
const layoutEvent = (width: number) => ({
  nativeEvent: { layout: { x: 0, y: 0, width, height: 48 } },
});
const fontSizes = () =>
  LABELS.map((label) => StyleSheet.flatten(screen.getByText(label).props.style).fontSize);

test.each([
  [154, 1, 14],
  [105, 1, 13],
  [100, 1, 12],
  [93, 1, 11.5],
  [90, 1, 11],
  [70, 1, 10],
  [134, 1.3, 12],
  [134, 1.15, 14],
])('labels that have %p points at font scale %p are drawn at %p', (width, fontScale, size) => {
  expect(segmentedLabelFontSize(LABELS, width, fontScale)).toBe(size);
});

test('an empty strip, and font scales beyond the limits', () => {
  expect(segmentedLabelFontSize([], segmentLabelWidth(328, 0), 1)).toBe(14);
  expect([0.8, 1.2, 2, NaN].map(segmentedFontScale)).toEqual([1, 1.2, 1.3, 1]);
});

test.each([
  ['SegmentedControl', SegmentedControl],
  ['ViewTabs', ViewTabs],
])(
  '%s shrinks all labels together to the measured width, and calls back only for another choice',
  (_, Strip) => {
    const select = jest.fn();
    render(<Strip onSelect={select} options={LEGAL} selected="terms" testID="strip" />);
    fireEvent(screen.getByTestId('strip'), 'layout', layoutEvent(200.4));
    const [first, second] = fontSizes();
    expect(first).toBeLessThan(12);
    expect(second).toBe(first);
    fireEvent(screen.getByTestId('strip'), 'layout', layoutEvent(0));
    expect(fontSizes()).toEqual([first, first]);

    fireEvent.press(screen.getByRole('tab', { name: 'Terms of Service', selected: true }));
    expect(select).not.toHaveBeenCalled();
    fireEvent.press(screen.getByRole('tab', { name: 'Privacy Policy', selected: false }));
    expect(select).toHaveBeenCalledWith('privacy');
  },
);

test.each([
  [300, 2],
  [90, 1.45],
  [40, 1],
])(
  'wrapping labels that have %p points grow up to %p times, so that no word breaks',
  (width, scale) => {
    expect(wrappingFontScale(['Active', 'Completed jobs'], width, 12)).toBeCloseTo(scale, 1);
  },
);

test('the letters of the original-blue look have room in a narrow tab', () => {
  const options = ['All', 'Payments', 'Refunds', 'Top-ups', 'Rewards'].map((label) => ({
    value: label,
    label,
  }));
  render(
    <ViewTabs
      appearance="original-blue"
      onSelect={jest.fn()}
      options={options}
      selected="Payments"
      testID="strip"
    />,
  );
  fireEvent(screen.getByTestId('strip'), 'layout', layoutEvent(328));
  const { fontSize } = StyleSheet.flatten(screen.getByText('Payments').props.style);
  const widthInInterBold = 4.851 * fontSize;
  expect(widthInInterBold).toBeLessThanOrEqual(328 / 5 - 8);
});

test.each([
  [0, 600, 0, true],
  [300, 0, 0, true],
  [300, 600, 0, true],
  [300, 600, 298, true],
  [300, 600, 299, false],
  [300, 290, 0, false],
])(
  'of pills %p visible, %p wide, scrolled by %p, more lie to the right: %p',
  (visible, content, offset, more) => {
    expect(pillRowHasMoreRight(visible, content, offset)).toBe(more);
  },
);

test('the fade of a pill row goes at its end, the edge line stays', () => {
  const select = jest.fn();
  render(
    <ObPillRow
      accessibilityLabel="Legal"
      gutter={20}
      onSelect={select}
      options={LEGAL}
      selected="terms"
      testID="pills"
      trailing={<></>}
    />,
  );
  const row = screen.getByTestId('pills');
  fireEvent(row, 'layout', layoutEvent(300));
  fireEvent(row, 'contentSizeChange', 600, 52);
  expect(screen.getByTestId('pills-fade', hidden)).toBeTruthy();
  fireEvent.scroll(row, { nativeEvent: { contentOffset: { x: 300, y: 0 } } });
  expect(screen.queryByTestId('pills-fade', hidden)).toBeNull();
  expect(screen.getByTestId('pills-edge', hidden)).toBeTruthy();

  fireEvent.press(screen.getByTestId('pills-terms'));
  expect(select).toHaveBeenCalledWith('terms');
});
