export type PushPermission = 'granted' | 'denied' | 'undetermined';

/** How a notification shows that arrives while the app is in the foreground. */
export type NotificationBehavior = {
  /** The system's pop-up at the top of the screen. */
  shouldShowBanner: boolean;
  /** The entry in the notification shade. */
  shouldShowList: boolean;
  shouldPlaySound: boolean;
  shouldSetBadge: boolean;
};

export type NotificationChannel = {
  id: string;
  /** As the phone's settings show it. */
  name: string;
  /** Milliseconds: wait, vibrate, pause, vibrate and so on. */
  vibrationPattern: readonly number[];
};

export type NotificationTap = {
  /** Null when the push service gave none. */
  id: string | null;
  /** By the push service's clock. Pushes that replace each other may share their id. */
  sentAt: number;
  data: unknown;
};

export type LocalNotification = {
  title: string;
  body: string;
  data: Record<string, unknown>;
};
