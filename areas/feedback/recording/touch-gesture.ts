/** What a finger did: where and how it touched the app, never what. */
import { Dimensions, type GestureResponderEvent } from 'react-native';

import type { VoiceGesture } from '@/services/feedback/voice-feedback.types';

/** A finger that rests moves no further than this. */
const TAP_MOVE_THRESHOLD_DP = 12;
const SWIPE_MIN_DISTANCE_DP = 24;
const LONG_PRESS_MIN_MS = 500;

const LONGEST_HOLD_MS = 600_000;
const LONGEST_SWIPE_MS = 60_000;
const MOST_DP = 10_000;
const MOST_WINDOWS = 10;

/** In dp from the window's corner, and in milliseconds. */
export type TouchPoint = { x: number; y: number; t: number };

export function touchPointOf({ nativeEvent }: GestureResponderEvent): TouchPoint | null {
  const touch = nativeEvent.changedTouches?.[0] ?? nativeEvent;
  const x = touch.pageX ?? touch.locationX;
  const y = touch.pageY ?? touch.locationY;
  if (!Number.isFinite(x) || !Number.isFinite(y)) return null;
  // A browser's touches carry no time.
  return { x, y, t: Number.isFinite(touch.timestamp) ? touch.timestamp : Date.now() };
}

/** Null for a movement that is neither a touch nor a swipe. */
export function gestureBetween(start: TouchPoint, end: TouchPoint): VoiceGesture | null {
  const { width, height } = Dimensions.get('window');
  return classifyTouchGesture({
    startX: start.x,
    startY: start.y,
    endX: end.x,
    endY: end.y,
    durationMs: Math.max(0, end.t - start.t),
    viewportWidthDp: width || 360,
    viewportHeightDp: height || 800,
  });
}

type Movement = {
  startX: number;
  startY: number;
  endX: number;
  endY: number;
  durationMs: number;
  viewportWidthDp: number;
  viewportHeightDp: number;
};

function classifyTouchGesture(movement: Movement): VoiceGesture | null {
  const { startX, startY, endX, endY } = movement;
  const width = Math.max(1, movement.viewportWidthDp);
  const height = Math.max(1, movement.viewportHeightDp);
  const holdMs = held(Math.round(movement.durationMs), LONGEST_HOLD_MS);
  const right = endX - startX;
  const down = endY - startY;
  const distance = Math.hypot(right, down);

  if (distance >= SWIPE_MIN_DISTANCE_DP) {
    const isSideways = Math.abs(right) >= Math.abs(down);
    const sideways = right >= 0 ? 'right' : 'left';
    const upright = down >= 0 ? 'down' : 'up';
    return {
      kind: 'swipe',
      dir: isSideways ? sideways : upright,
      dist: held(rounded(distance / (isSideways ? width : height), 3), MOST_WINDOWS),
      ms: Math.min(LONGEST_SWIPE_MS, holdMs),
      x: share(startX, width),
      y: share(startY, height),
      ui: 'app',
    };
  }
  if (distance > TAP_MOVE_THRESHOLD_DP) return null;

  const touch = {
    x: share(endX, width),
    y: share(endY, height),
    xDp: held(Math.round(endX), MOST_DP),
    yDp: held(Math.round(endY), MOST_DP),
    fromBottomDp: held(Math.round(height - endY), MOST_DP),
    control: null,
    cx: null,
    cy: null,
    listIndex: null,
    scrollY: null,
    ui: 'app',
  } as const;
  return holdMs >= LONG_PRESS_MIN_MS
    ? { kind: 'long_press', ...touch, holdMs }
    : { kind: 'tap', ...touch };
}

const held = (value: number, most: number) =>
  Number.isFinite(value) ? Math.min(most, Math.max(0, value)) : 0;

const rounded = (value: number, decimals: number) =>
  Math.round(value * 10 ** decimals) / 10 ** decimals;

const share = (position: number, size: number) => held(rounded(position / size, 4), 1);
