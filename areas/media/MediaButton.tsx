import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { IconComponent } from '@/components/icons';
import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { colors, spacing } from '@/components/theme/tokens';

type MediaButtonProps = {
  icon: IconComponent;
  title: string;
  onPress: () => void;
  /** Outline, icon and words; the original-blue look when left out. */
  accent?: string;
  disabled?: boolean;
  /** Something is under way, here or elsewhere. */
  busy?: boolean;
  accessibilityLabel?: string;
  accessibilityHint?: string;
};

/** An outlined button with an icon: adds a photo, a video or a voice note, or stops a recording. */
export function MediaButton({
  icon: Icon,
  title,
  onPress,
  accent,
  disabled = false,
  busy = false,
  accessibilityLabel = title,
  accessibilityHint,
}: MediaButtonProps) {
  const isGrey = disabled && !accent;
  const ink = isGrey ? obColors.disabledInk : (accent ?? obColors.action);
  return (
    <Pressable
      accessibilityHint={accessibilityHint}
      accessibilityLabel={accessibilityLabel}
      accessibilityRole="button"
      aria-busy={busy}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        { borderColor: isGrey ? obColors.disabled : ink },
        isGrey && styles.grey,
        accent && { backgroundColor: colors.surface },
        ((disabled && accent) || pressed) && styles.faint,
      ]}
    >
      <View aria-hidden>
        <Icon color={ink} size={20} />
      </View>
      <Text style={[styles.title, { color: ink }]}>{title}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    alignItems: 'center',
    alignSelf: 'flex-start',
    backgroundColor: obColors.surface,
    borderRadius: obRadius.button,
    borderWidth: 1,
    flexDirection: 'row',
    gap: spacing.sm,
    justifyContent: 'center',
    maxWidth: '100%',
    minHeight: obSize.button,
    paddingHorizontal: spacing.base,
    paddingVertical: spacing.sm,
  },
  grey: { backgroundColor: obColors.disabled },
  faint: { opacity: 0.5 },
  title: { ...obType.button, flexShrink: 1 },
});
