import { fireEvent, render, screen } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';

import { Avatar } from '@/components/Avatar';
import { BrandLockup } from '@/components/BrandLockup';
import { BrandMark } from '@/components/BrandMark';
import { ObAvatar } from '@/components/ObAvatar';

const styleOf = (testID: string) =>
  StyleSheet.flatten(screen.getByTestId(testID, { includeHiddenElements: true }).props.style);
const hidden = { includeHiddenElements: true };

describe('a photo that fails to load', () => {
  it('leaves an Avatar with its initials, also for another address', () => {
    const { rerender } = render(<Avatar name="Ana Lim" testID="a" uri="https://x/1.jpg" />);
    fireEvent(screen.getByLabelText("Ana Lim's profile picture"), 'error');
    expect(screen.getByText('AL')).toBeTruthy();
    rerender(<Avatar name="Ana Lim" testID="a" uri="https://x/2.jpg" />);
    expect(screen.getByLabelText("Ana Lim's initials")).toBeTruthy();
  });

  it('is tried again by an ObAvatar when the address changes', () => {
    const { rerender } = render(<ObAvatar name="Ana Lim" testID="a" uri="https://x/1.jpg" />);
    fireEvent(screen.getByLabelText("Ana Lim's photo"), 'error');
    expect(screen.getByText('AL', hidden)).toBeTruthy();
    rerender(<ObAvatar name="Ana Lim" testID="a" uri="https://x/2.jpg" />);
    expect(screen.getByLabelText("Ana Lim's photo")).toBeTruthy();
    rerender(<ObAvatar name="Ana Lim" testID="a" uri="https://x/1.jpg" />);
    expect(screen.getByLabelText("Ana Lim's photo")).toBeTruthy();
  });
});

test('an address of blanks loads nothing', () => {
  render(<Avatar name="Ana Lim" testID="a" uri="   " />);
  expect(screen.getByLabelText("Ana Lim's initials")).toBeOnTheScreen();
  expect(styleOf('a')).toMatchObject({ width: 40, height: 40, borderRadius: 20 });
});

test('initials grow with the avatar', () => {
  render(
    <>
      <Avatar name="Ana Lim" size={76} />
      <ObAvatar name="Ben Cruz" size={96} />
    </>,
  );
  expect(StyleSheet.flatten(screen.getByText('AL').props.style).fontSize).toBe(30);
  expect(StyleSheet.flatten(screen.getByText('BC', hidden).props.style).fontSize).toBe(35);
});

test.each([
  [10, 24, 14, 3],
  [undefined, 48, 28, 6],
  [125, 125, 73, 15.625],
])('a brand mark asked at %p is %p wide, its house %p', (size, side, house, corner) => {
  render(<BrandMark size={size} testID="mark" tone="onDark" />);
  expect(styleOf('mark')).toMatchObject({
    width: side,
    height: side,
    borderRadius: corner,
    backgroundColor: '#FFFFFF',
  });
  const drawing = screen.UNSAFE_getByProps({ viewBox: '0 0 24 24' });
  expect(drawing.props).toMatchObject({ width: house, height: house });
});

test('the lockup keeps its size at any font scale, and reads as the name of the app', () => {
  const { rerender } = render(
    <BrandLockup compact testID="brand" tone="onBlue" wordmarkTestID="name" />,
  );
  const name = screen.getByTestId('name');
  expect(name.props).toMatchObject({ accessibilityLabel: 'Dalvenora PH', allowFontScaling: false });
  expect(StyleSheet.flatten(name.props.style)).toMatchObject({
    fontSize: 20,
    lineHeight: 24,
    color: '#FFFFFF',
  });
  expect(StyleSheet.flatten(screen.getByTestId('brand-country').props.style)).toMatchObject({
    fontSize: 10,
  });
  expect(styleOf('brand-mark')).toMatchObject({ width: 44 });

  rerender(<BrandLockup showWordmark={false} testID="brand" />);
  expect(screen.getByRole('image', { name: 'Dalvenora PH' })).toBe(screen.getByTestId('brand'));
  expect(screen.queryByText(/Dalvenora/)).toBeNull();
});
