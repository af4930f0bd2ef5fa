import type {
  LocalNotification,
  NotificationBehavior,
  NotificationChannel,
  NotificationTap,
  PushPermission,
} from '../../platform/push.types';

export type {
  LocalNotification,
  NotificationBehavior,
  NotificationChannel,
  NotificationTap,
  PushPermission,
};

const ORDINARY_PHONE = {
  available: true,
  permission: 'granted' as PushPermission,
  /** What the person answers when asked. */
  answer: 'granted' as PushPermission,
  token: 'device-token',
  /** Thrown by the step that asks the push service for the token. */
  tokenFailure: null as Error | null,
  /** The tap that started the app. */
  startedBy: null as NotificationTap | null,
};

/** The phone that the test runs on; a test changes what it needs. */
export const pushPhone = { ...ORDINARY_PHONE };
export const channels: NotificationChannel[] = [];
export const localNotifications: LocalNotification[] = [];

const tapListeners = new Set<(tap: NotificationTap) => void>();
let foregroundRule: ((data: unknown) => NotificationBehavior) | null = null;

afterEach(() => {
  Object.assign(pushPhone, ORDINARY_PHONE);
  channels.length = 0;
  localNotifications.length = 0;
  tapListeners.clear();
});

export function isPushAvailable(): boolean {
  return pushPhone.available;
}

export async function setNotificationChannel(channel: NotificationChannel): Promise<void> {
  channels.push(channel);
}

export async function getPushPermission(): Promise<PushPermission> {
  return pushPhone.permission;
}

export async function requestPushPermission(): Promise<PushPermission> {
  pushPhone.permission = pushPhone.answer;
  return pushPhone.permission;
}

export async function getPushToken(): Promise<string> {
  if (pushPhone.tokenFailure) throw pushPhone.tokenFailure;
  return pushPhone.token;
}

export async function deletePushToken(): Promise<void> {
  if (pushPhone.tokenFailure) throw pushPhone.tokenFailure;
  pushPhone.token = 'next-token';
}

export function setForegroundNotificationHandler(
  decide: (data: unknown) => NotificationBehavior,
): void {
  foregroundRule = decide;
}

export function onNotificationTap(listener: (tap: NotificationTap) => void): () => void {
  tapListeners.add(listener);
  return () => tapListeners.delete(listener);
}

export function getLastNotificationTap(): NotificationTap | null {
  return pushPhone.startedBy;
}

export async function showLocalNotification(notification: LocalNotification): Promise<void> {
  localNotifications.push(notification);
}

/** The person taps a notification while the app runs. */
export function tapNotification(tap: NotificationTap): void {
  for (const listener of [...tapListeners]) listener(tap);
}

/** How the app wants a notification shown that arrives in the foreground. */
export function receiveInForeground(data: unknown): NotificationBehavior | null {
  return foregroundRule?.(data) ?? null;
}
