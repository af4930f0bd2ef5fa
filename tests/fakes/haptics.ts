import type { HapticKind } from '../../platform/haptics';

export type { HapticKind };

const played: HapticKind[] = [];
let broken = false;

beforeEach(() => {
  played.length = 0;
  broken = false;
});

export async function playHaptic(kind: HapticKind): Promise<void> {
  if (broken) throw new Error('This device has no vibration motor');
  played.push(kind);
}

/** What the phone has played in this test, in order. */
export const playedHaptics: readonly HapticKind[] = played;

export function breakHaptics(): void {
  broken = true;
}
