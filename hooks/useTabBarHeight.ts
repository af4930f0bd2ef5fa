import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { tabBarHeightFor } from '@/constants/layout-metrics';

/** The height of the bottom tab bar: its content, grown with the system's font size, and the inset under it. */
export function useTabBarHeight(): number {
  const { fontScale } = useWindowDimensions();
  const { bottom } = useSafeAreaInsets();
  return tabBarHeightFor(bottom, fontScale);
}
