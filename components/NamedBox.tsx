import type { ComponentProps } from 'react';
import { View } from 'react-native';

/**
 * Holds other things and has a name, as browsers want it. Android takes something with a name that stands directly in a
 * scrolling page for a single item, and the texts in it can't be reached: there only what is inside counts.
 */
export const NamedBox = (props: ComponentProps<typeof View>) => (
  <View importantForAccessibility="no" {...props} />
);
