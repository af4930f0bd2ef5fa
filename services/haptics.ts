import { playHaptic, type HapticKind } from '@/platform/haptics';
import { useAccessibilityStore } from '@/stores/accessibility.store';

/** Callers never wait for a haptic, so none may fail. */
async function play(kind: HapticKind): Promise<void> {
  if (useAccessibilityStore.getState().reduceMotionEnabled) return;
  try {
    await playHaptic(kind);
  } catch {
    // No vibration motor, or haptics are off in the system.
  }
}

export const hapticLight = () => play('light');
export const hapticSuccess = () => play('success');
export const hapticWarning = () => play('warning');
export const hapticError = () => play('error');
