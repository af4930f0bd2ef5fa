import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';

import { CircleHelp } from '@/components/icons';
import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type ObHelpCueProps = {
  label: string;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
  testID?: string;
};

/** Opens help on what the screen is about. */
export function ObHelpCue({ label, onPress, style, testID }: ObHelpCueProps) {
  return (
    <Pressable
      accessibilityLabel={label}
      accessibilityRole="button"
      onPress={() => onPress()}
      style={({ pressed }) => [styles.cue, style, pressed && styles.pressed]}
      testID={testID}
    >
      <View aria-hidden>
        <CircleHelp color={obColors.sageInk} size={18} />
      </View>
      <Text style={styles.label}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  cue: {
    alignItems: 'center',
    alignSelf: 'flex-start',
    backgroundColor: obColors.sage,
    borderRadius: obRadius.button,
    flexDirection: 'row',
    gap: spacing.sm,
    maxWidth: '100%',
    minHeight: obSize.target,
    paddingHorizontal: spacing.base,
  },
  pressed: { opacity: 0.7 },
  label: { ...obType.label, color: obColors.sageInk, flexShrink: 1 },
});
