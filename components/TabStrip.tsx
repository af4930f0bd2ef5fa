import type { ReactNode } from 'react';
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  View,
  type ViewProps,
  type ViewStyle,
} from 'react-native';

import type { ChoiceOption } from '@/utils/tab-labels';

type TabStripProps<V extends string> = Pick<
  ViewProps,
  'accessibilityLabel' | 'onLayout' | 'style' | 'testID'
> & {
  options: readonly ChoiceOption<V>[];
  selected: string;
  onSelect: (value: V) => void;
  tabStyle: (isCurrent: boolean) => StyleProp<ViewStyle>;
  /** What stands in each tab. */
  children: (option: ChoiceOption<V>, isCurrent: boolean) => ReactNode;
};

/** Tabs in a row, as a finger and a screen reader meet them; whoever uses it says how they look. */
export function TabStrip<V extends string>({
  options,
  selected,
  onSelect,
  tabStyle,
  children,
  ...strip
}: TabStripProps<V>) {
  return (
    <View accessibilityRole="tablist" {...strip}>
      {options.map((option) => {
        const isCurrent = option.value === selected;
        return (
          <Pressable
            key={option.value}
            accessibilityLabel={option.spoken ?? option.label}
            accessibilityRole="tab"
            aria-selected={isCurrent}
            onPress={() => {
              if (!isCurrent) onSelect(option.value);
            }}
            style={({ pressed }) => [tabStyle(isCurrent), pressed && !isCurrent && styles.pressed]}
            testID={strip.testID && `${strip.testID}-${option.value}`}
          >
            {children(option, isCurrent)}
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({ pressed: { opacity: 0.6 } });
