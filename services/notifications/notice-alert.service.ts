import { isPushAvailable, showLocalNotification } from '@/platform/push';
import { vibrate } from '@/platform/vibration';
import { hapticSuccess } from '@/services/haptics';
import {
  FOREGROUND_SOUND_TYPES,
  HAPTIC_NOTICE_TYPES,
  URGENT_BUZZ_TYPES,
} from '@/services/notifications/notice-types';
import { getPushRegistrationStatus } from '@/services/notifications/push.service';
import { useAccessibilityStore } from '@/stores/accessibility.store';

/** Milliseconds: wait, vibrate, pause, vibrate and so on. */
const URGENT_VIBRATION_PATTERN = [0, 500, 200, 500, 200, 500] as const;
const CHAT_VIBRATION_PATTERN = [0, 350, 150, 350] as const;

function wantsCalm(): boolean {
  return useAccessibilityStore.getState().reduceMotionEnabled === true;
}

/** Buzzes for the notices that matter, and rings when no push does. */
export function triggerForegroundBuzz(type: string, title: string, body: string): void {
  if (!HAPTIC_NOTICE_TYPES.has(type)) return;
  void hapticSuccess();
  if (!wantsCalm()) {
    try {
      vibrate(URGENT_BUZZ_TYPES.has(type) ? URGENT_VIBRATION_PATTERN : CHAT_VIBRATION_PATTERN);
    } catch {
      // A phone without a motor.
    }
  }
  triggerNativeLocalAlertSound(type, title, body);
}

/** Plays the alert sound on a phone that gets no pushes; a registered one hears the push itself. */
function triggerNativeLocalAlertSound(type: string, title: string, body: string): void {
  if (wantsCalm() || !FOREGROUND_SOUND_TYPES.has(type)) return;
  if (getPushRegistrationStatus() === 'registered' || !isPushAvailable()) return;
  showLocalNotification({ title, body, data: { type, localAlertSound: true } }).catch(() => {
    // The banner and the buzz have told the news.
  });
}
