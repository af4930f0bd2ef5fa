import { fireEvent, render, screen } from '@testing-library/react-native';
import { Dimensions, Text } from 'react-native';

import { FeedbackTouchCapture } from '@/areas/feedback/recording/FeedbackTouchCapture';

const WINDOW = { width: 400, height: 800, scale: 2, fontScale: 1 };

beforeEach(() => {
  jest.spyOn(Dimensions, 'get').mockReturnValue(WINDOW);
  onTouchEvent.mockClear();
});
afterEach(() => jest.restoreAllMocks());

const onTouchEvent = jest.fn();
const page = (enabled = true) => (
  <FeedbackTouchCapture enabled={enabled} onTouchEvent={onTouchEvent}>
    <Text>Book</Text>
  </FeedbackTouchCapture>
);

const at = (pageX: number, pageY: number, timestamp: number) => ({
  nativeEvent: { changedTouches: [{ pageX, pageY, timestamp }] },
});
const finger = (kind: 'touchStart' | 'touchEnd' | 'touchCancel', touch: object) =>
  fireEvent(screen.getByText('Book'), kind, touch);

type Move = { from?: [number, number]; to: [number, number]; ms?: number };

function touch({ from = [100, 100], to, ms = 80 }: Move): unknown {
  finger('touchStart', at(...from, 1000));
  finger('touchEnd', at(...to, 1000 + ms));
  return onTouchEvent.mock.lastCall?.[0] ?? null;
}

it('tells where and how the app was touched, and nothing of what was touched', () => {
  render(page());
  expect(touch({ to: [100, 112] })).toEqual({
    kind: 'tap',
    x: 0.25,
    y: 0.14,
    xDp: 100,
    yDp: 112,
    fromBottomDp: 688,
    control: null,
    cx: null,
    cy: null,
    listIndex: null,
    scrollY: null,
    ui: 'app',
  });
});

it.each<[string, Move, object | null]>([
  ['a short hold', { to: [100, 100], ms: 499 }, { kind: 'tap' }],
  ['a long hold', { to: [100, 100], ms: 500 }, { kind: 'long_press', holdMs: 500 }],
  ['13 dp', { to: [113, 100] }, null],
  ['24 dp', { to: [124, 100] }, { kind: 'swipe', dir: 'right', dist: 0.06, x: 0.25, y: 0.125 }],
  ['a diagonal', { to: [130, 130] }, { dir: 'right' }],
  ['mostly up', { to: [90, 70] }, { dir: 'up', dist: 0.04 }],
  ['300 dp to the left', { from: [390, 9], to: [90, 9], ms: 120_000 }, { dist: 0.75, ms: 60_000 }],
  ['the lower edge', { from: [9, 800], to: [9, 800] }, { y: 1, fromBottomDp: 0 }],
  ['beyond the window', { from: [-3, -3], to: [-3, -3] }, { x: 0, y: 0, xDp: 0, yDp: 0 }],
])('understands %s', (_name, move, gesture) => {
  render(page());
  const told = touch(move);
  if (gesture) expect(told).toMatchObject(gesture);
  else expect(told).toBeNull();
});

it('tells nothing of a cancelled touch, of a second finger, and while nobody records', () => {
  render(page());
  finger('touchStart', at(100, 100, 0));
  finger('touchCancel', at(100, 100, 10));
  finger('touchEnd', at(100, 100, 20));
  expect(onTouchEvent).not.toHaveBeenCalled();

  finger('touchStart', at(100, 100, 0));
  finger('touchStart', at(200, 200, 0));
  finger('touchEnd', at(200, 200, 20));
  finger('touchEnd', at(100, 100, 20));
  expect(onTouchEvent).toHaveBeenCalledTimes(1);

  screen.rerender(page(false));
  touch({ to: [100, 100] });
  expect(onTouchEvent).toHaveBeenCalledTimes(1);
});
