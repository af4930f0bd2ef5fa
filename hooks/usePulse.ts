import { useEffect, useState } from 'react';
import { Animated, Easing } from 'react-native';

import { NATIVE_ANIMATION } from '@/platform/animation';

const HALF_PULSE_MS = 800;

// One linear run per pulse, shaped by these stops: unlike a sequence of two runs, the phone loops it without the
// script, so placeholders keep breathing while a screen is busy loading.
const STEPS = 16;
const STOPS = Array.from({ length: STEPS + 1 }, (_, step) => step / STEPS);
const SHAPE = STOPS.map((stop) => (1 - Math.cos(stop * 2 * Math.PI)) / 2);

type Pulse = (from: number, to: number) => Animated.AnimatedInterpolation<number>;

/** An endless pulse: from the first value to the second in 800 ms and back, for as long as the caller is shown. */
export function usePulse(): Pulse {
  const [progress] = useState(() => new Animated.Value(0));

  useEffect(() => {
    const loop = Animated.loop(
      Animated.timing(progress, {
        toValue: 1,
        duration: 2 * HALF_PULSE_MS,
        easing: Easing.linear,
        useNativeDriver: NATIVE_ANIMATION,
        isInteraction: false,
      }),
    );
    loop.start();
    return () => loop.stop();
  }, [progress]);

  return (from, to) =>
    progress.interpolate({
      inputRange: STOPS,
      outputRange: SHAPE.map((share) => from + share * (to - from)),
    });
}
