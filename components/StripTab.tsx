import type { ReactNode } from 'react';
import { Pressable, type StyleProp, type ViewStyle } from 'react-native';

import type { ChoiceOption } from '@/utils/tab-labels';

type StripTabProps<V extends string> = {
  option: ChoiceOption<V>;
  isCurrent: boolean;
  onPress: () => void;
  style: StyleProp<ViewStyle>;
  pressedStyle: StyleProp<ViewStyle>;
  /** The strip's own; the tab adds its value. */
  stripTestID: string | undefined;
  children: ReactNode;
};

/** One tab of a strip, as a finger and a screen reader meet it; the strip says how it looks. */
export function StripTab<V extends string>({
  option,
  isCurrent,
  onPress,
  style,
  pressedStyle,
  stripTestID,
  children,
}: StripTabProps<V>) {
  return (
    <Pressable
      accessibilityLabel={option.spoken ?? option.label}
      accessibilityRole="tab"
      aria-selected={isCurrent}
      onPress={onPress}
      style={({ pressed }) => [style, pressed && pressedStyle]}
      testID={stripTestID && `${stripTestID}-${option.value}`}
    >
      {children}
    </Pressable>
  );
}
