import { AccessibilityInfo } from 'react-native';

/** How long a message stays at least, by the phone's "Time to take action"; 0 where nobody has set it. */
export const readTimeToAct = (): Promise<number> =>
  AccessibilityInfo.getRecommendedTimeoutMillis(0);
