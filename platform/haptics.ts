import {
  impactAsync,
  ImpactFeedbackStyle,
  notificationAsync,
  NotificationFeedbackType,
} from 'expo-haptics';

export type HapticKind = 'light' | 'success' | 'warning' | 'error';

export function playHaptic(kind: HapticKind): Promise<void> {
  switch (kind) {
    case 'light':
      return impactAsync(ImpactFeedbackStyle.Light);
    case 'success':
      return notificationAsync(NotificationFeedbackType.Success);
    case 'warning':
      return notificationAsync(NotificationFeedbackType.Warning);
    case 'error':
      return notificationAsync(NotificationFeedbackType.Error);
  }
}
