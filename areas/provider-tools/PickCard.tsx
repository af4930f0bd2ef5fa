import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { IconComponent } from '@/components/icons';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';

type PickCardProps = {
  icon: IconComponent;
  title: string;
  hint: string;
  spoken: string;
  onPress: () => void;
  disabled: boolean;
  testID?: string;
};

/** The place in a form where a photo or a video is still missing. */
export const PickCard = ({
  icon: Icon,
  title,
  hint,
  spoken,
  onPress,
  disabled,
  testID,
}: PickCardProps) => (
  <Pressable
    accessibilityLabel={spoken}
    accessibilityRole="button"
    aria-disabled={disabled}
    disabled={disabled}
    onPress={onPress}
    style={({ pressed }) => [styles.card, (pressed || disabled) && styles.faint]}
    testID={testID}
  >
    <View aria-hidden>
      <Icon color={obColors.action} size={28} />
    </View>
    <Text style={styles.title}>{title}</Text>
    <Text style={styles.hint}>{hint}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  card: {
    alignItems: 'center',
    borderColor: obColors.inputEdge,
    borderRadius: obRadius.photo,
    borderStyle: 'dashed',
    borderWidth: borderWidth.thin,
    gap: spacing.xs,
    padding: spacing.lg,
  },
  faint: { opacity: 0.5 },
  title: { ...obType.bodyStrong, color: obColors.action, textAlign: 'center' },
  hint: { ...obType.meta, color: obColors.inkBody, textAlign: 'center' },
});
