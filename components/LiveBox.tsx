import type { ComponentProps } from 'react';
import { View } from 'react-native';

/**
 * What is in it is read out when it changes. Of a box that draws nothing itself Android only keeps what is in it, unless it is
 * told otherwise: it would stay silent.
 */
export const LiveBox = (props: ComponentProps<typeof View>) => (
  <View accessibilityLiveRegion="polite" collapsable={false} {...props} />
);
