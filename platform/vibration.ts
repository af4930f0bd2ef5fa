import { Vibration } from 'react-native';

/** Vibrates by a pattern in milliseconds: wait, vibrate, pause, vibrate and so on. */
export function vibrate(pattern: readonly number[]): void {
  Vibration.vibrate([...pattern]);
}
