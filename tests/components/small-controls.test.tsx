import { act, fireEvent, render, renderHook, screen } from '@testing-library/react-native';
import { StyleSheet, Text } from 'react-native';

import { TierBadge } from '@/areas/account/TierBadge';
import { HiddenContactText, splitHiddenContact } from '@/areas/chat/HiddenContactText';
import { ApplicationDisclosure } from '@/components/ApplicationDisclosure';
import { Chip } from '@/components/Chip';
import { ConsentBox } from '@/components/ConsentBox';
import { HeaderIconButton } from '@/components/HeaderIconButton';
import { ObStatusTag } from '@/components/ObStatusTag';
import { RadioChips } from '@/components/RadioChips';
import { SelectRow } from '@/components/SelectRow';
import { StarInput } from '@/components/StarInput';
import { useHeaderCollapse } from '@/hooks/useHeaderCollapse';
import { ratingText } from '@/utils/rating';

const nothing = () => {};

test.each([
  [4.25, '4.3'],
  [4.35, '4.4'],
  [1.005, '1.0'],
  [4, '4.0'],
  [7, '5.0'],
  [-1, '0.0'],
  [undefined, '0.0'],
  [NaN, '0.0'],
  [Infinity, '0.0'],
  ['4.5', '0.0'],
])('a rating of %p reads %p', (rating, text) => {
  expect(ratingText(rating)).toBe(text);
});

test('one star is chosen, all up to it are filled, and it can be pressed again', () => {
  const rate = jest.fn();
  const input = (value: number, disabled = false) => (
    <StarInput disabled={disabled} label="Overall rating" onChange={rate} value={value} />
  );
  const { rerender } = render(input(0));
  expect(screen.queryByRole('radio', { checked: true })).toBeNull();
  expect(screen.getByRole('radio', { name: 'Overall rating, 1 star' })).toBeTruthy();
  rerender(input(5));
  fireEvent.press(screen.getByRole('radio', { name: 'Overall rating, 5 stars', checked: true }));
  rerender(input(3, true));
  expect(screen.getAllByRole('radio', { checked: true })).toHaveLength(1);
  fireEvent.press(screen.getByRole('radio', { name: 'Overall rating, 2 stars', disabled: true }));
  expect(rate.mock.calls).toEqual([[5]]);
});

test('RadioChips tells true from 1, and clears only where it may', () => {
  const change = jest.fn();
  const options = [
    { value: true, label: 'Yes' },
    { value: false, label: 'No' },
  ];
  const { rerender } = render(
    <RadioChips label="Own tools?" onChange={change} options={options} value={1 as never} />,
  );
  expect(screen.queryByRole('radio', { checked: true })).toBeNull();
  rerender(
    <RadioChips hideLabel label="Own tools?" onChange={change} options={options} value={false} />,
  );
  expect(screen.queryByText('Own tools?')).toBeNull();
  expect(screen.getByLabelText('Own tools?')).toBeTruthy();
  fireEvent.press(screen.getByRole('radio', { name: 'No', checked: true }));
  rerender(
    <RadioChips allowClear label="Own tools?" onChange={change} options={options} value={false} />,
  );
  fireEvent.press(screen.getByRole('radio', { name: 'No' }));
  expect(change.mock.calls).toEqual([[false], [null]]);
});

test.each(['outlined', 'tinted', 'filled'] as const)(
  'a chip that is %s when chosen keeps its size, so that its row never jumps',
  (chosenLook) => {
    const sizeOf = (isChosen: boolean) => {
      const chip = (
        <Chip
          chosenLook={chosenLook}
          isChosen={isChosen}
          label="Aircon"
          role="radio"
          onPress={nothing}
        />
      );
      const style = StyleSheet.flatten(render(chip).getByRole('radio').props.style);
      return [
        style.borderWidth + style.paddingHorizontal,
        style.borderWidth + style.paddingVertical,
      ];
    };
    expect(sizeOf(true)).toEqual(sizeOf(false));
  },
);

test('a chip of a switch is selected, one of a form is checked', () => {
  render(
    <>
      <Chip isChosen label="All" onPress={nothing} role="tab" />
      <Chip isChosen label="Aircon" onPress={nothing} role="checkbox" />
    </>,
  );
  expect(screen.getByRole('tab', { name: 'All' })).toBeSelected();
  expect(screen.getByRole('checkbox', { name: 'Aircon' })).toBeChecked();
});

test('a disabled SelectRow still says whether it is checked', () => {
  const press = jest.fn();
  render(
    <SelectRow disabled kind="checkbox" onPress={press} selected subtitle="" title="Electrical" />,
  );
  fireEvent.press(
    screen.getByRole('checkbox', { name: 'Electrical', checked: true, disabled: true }),
  );
  expect(press).not.toHaveBeenCalled();
});

test('a SelectRow is spoken with what tells it from others of its name', () => {
  render(<SelectRow kind="radio" onPress={nothing} subtitle="Bohol" title="San Miguel" />);
  expect(screen.getByRole('radio', { name: 'San Miguel' })).toHaveProp(
    'accessibilityHint',
    'Bohol',
  );
});

test('a soft tag on a soft card turns white; other tones stay', () => {
  const fill = (id: string) =>
    StyleSheet.flatten(screen.getByTestId(id).props.style).backgroundColor;
  render(
    <>
      <ObStatusTag label="New" onSoft testID="soft" tone="soft" />
      <ObStatusTag accessibilityLabel="Status: Late" label="Late" onSoft testID="oat" tone="oat" />
    </>,
  );
  expect([fill('soft'), fill('oat')]).toEqual(['#FFFFFF', '#F5EBD6']);
  expect(screen.getByLabelText('Status: Late')).toBeTruthy();
});

test.each([
  [{ tier: 'elite' }, 'Elite', '#E6C600'],
  [{ tier: 'ELITE' }, 'Elite', '#E6C600'],
  [{ tier: 'elite', label: 'Top' }, 'Top', '#E6C600'],
  [{ tier: 'gold' }, 'Gold', '#ECEEF2'],
  [{ tier: 'verified', label: 'Commission 12%' }, 'Commission 12%', '#ECEEF2'],
])('the badge of %j reads %p', (props, words, fill) => {
  render(<TierBadge {...props} onPress={nothing} />);
  const badge = screen.getByRole('button', { name: `Your level: ${words}` });
  expect(
    StyleSheet.flatten((badge.children[0] as never as typeof badge).props.style).backgroundColor,
  ).toBe(fill);
});

test.each([{}, { tier: '' }, { tier: 'pro', label: '' }])(
  'a badge without words draws nothing: %j',
  (props) => {
    render(<TierBadge {...props} onPress={nothing} />);
    expect(screen.toJSON()).toBeNull();
  },
);

test.each([
  [undefined, 'Messages', null],
  [-2, 'Messages', null],
  [99, 'Messages, 99 unread', '99'],
  [100, 'Messages, 100 unread', '99+'],
])('a header button with %p unread', (count, spoken, badge) => {
  render(
    <HeaderIconButton count={count} label="Messages" onPress={nothing} testID="m">
      <Text>icon</Text>
    </HeaderIconButton>,
  );
  expect(screen.getByRole('button', { name: spoken })).toBeTruthy();
  expect(Boolean(screen.queryByTestId('m-badge'))).toBe(badge !== null);
  if (badge) expect(screen.getByText(badge)).toBeTruthy();
});

test('ConsentBox announces its error, and a disabled one keeps its state', () => {
  const toggle = jest.fn();
  const { rerender } = render(
    <ConsentBox
      checked
      disabled
      draft
      label="Send me offers."
      linkLabel="More"
      onToggle={toggle}
      testID="c"
    />,
  );
  fireEvent.press(
    screen.getByRole('checkbox', { name: 'Send me offers.', checked: true, disabled: true }),
  );
  expect(toggle).not.toHaveBeenCalled();
  expect(screen.queryByRole('link')).toBeNull();
  expect(screen.getByTestId('c-draft')).toBeTruthy();
  rerender(
    <ConsentBox checked={false} error="Tick this box." label="I agree." onToggle={toggle} />,
  );
  expect(screen.getByRole('alert')).toHaveTextContent('Tick this box.');
  fireEvent.press(screen.getByRole('checkbox'));
  expect(toggle).toHaveBeenCalledWith();
});

test('a disclosure shows its content only while it is open', () => {
  render(
    <ApplicationDisclosure title="Why join">
      <Text>Reasons</Text>
    </ApplicationDisclosure>,
  );
  expect(screen.queryByText('Reasons')).toBeNull();
  fireEvent.press(screen.getByRole('button', { name: 'Why join', expanded: false }));
  expect(screen.getByText('Reasons')).toBeTruthy();
  fireEvent.press(screen.getByRole('button', { name: 'Why join', expanded: true }));
  expect(screen.queryByText('Reasons')).toBeNull();
});

const SHOWN = '[contact details hidden before booking]';
const OTHER = '[contact details hidden until you book]';

test.each([
  ['', []],
  ['Plain', ['Plain']],
  [`Call ${OTHER} now `, ['Call ', { hidden: SHOWN }, ' now ']],
  [SHOWN + OTHER, [{ hidden: SHOWN }, { hidden: SHOWN }]],
  [OTHER.toUpperCase(), [OTHER.toUpperCase()]],
])('%j is split where the service hid something', (text, parts) => {
  expect(splitHiddenContact(text)).toEqual(
    parts.map((part) =>
      typeof part === 'string'
        ? { text: part, hidden: false }
        : { text: part.hidden, hidden: true },
    ),
  );
});

test('a hidden contact stands muted within the text', () => {
  render(
    <HiddenContactText
      mutedColor="#123456"
      numberOfLines={2}
      testID="t"
      text={`Call ${OTHER} now`}
    />,
  );
  expect(screen.getByTestId('t')).toHaveTextContent(`Call ${SHOWN} now`);
  expect(screen.getByTestId('contact-hidden-placeholder').props.style).toEqual({
    color: '#123456',
    fontStyle: 'italic',
  });
});

test('the header band collapses at 32, opens again at 4, and keeps its form in between', () => {
  const { result, rerender } = renderHook(
    (props: { enabled: boolean }) => useHeaderCollapse(props.enabled),
    {
      initialProps: { enabled: true },
    },
  );
  const first = result.current.onScroll;
  const formsAt = (offsets: number[]) =>
    offsets.map((y) => {
      act(() =>
        result.current.onScroll?.({ nativeEvent: { contentOffset: { x: 0, y } } } as never),
      );
      return result.current.collapsed;
    });
  expect(formsAt([0, 31, 32, 10, 5, 4, 20, 500, -12, 500])).toEqual(
    [0, 0, 1, 1, 1, 0, 0, 1, 0, 1].map(Boolean),
  );
  expect(result.current.onScroll).toBe(first);
  rerender({ enabled: false });
  expect(result.current).toEqual({ collapsed: false, onScroll: undefined });
});
