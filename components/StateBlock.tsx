import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, type TextStyle, View } from 'react-native';

import {
  type Appearance,
  obColors,
  obRadius,
  obSize,
  obType,
} from '@/components/theme/original-blue';
import { borderRadius, colors, spacing } from '@/components/theme/tokens';
import { MIN_TOUCH_TARGET } from '@/constants/accessibility';

const MAX_FONT_SCALE = 2;

type StateBlockProps = {
  icon: ReactNode;
  title: string;
  message: string;
  role: 'text' | 'alert';
  appearance?: Appearance;
  compact?: boolean;
  titleStyle: TextStyle;
  messageStyle: TextStyle;
  action?: {
    label: string;
    accessibilityLabel: string;
    color: string;
    textStyle: TextStyle;
    maxFontScale?: number;
    onPress: () => void;
  };
};

/** The block of icon, words and one button that EmptyState and ErrorState share. */
export function StateBlock({
  icon,
  title,
  message,
  role,
  appearance,
  compact = false,
  titleStyle,
  messageStyle,
  action,
}: StateBlockProps) {
  const blue = appearance === 'original-blue';
  return (
    <View style={[styles.block, compact ? styles.compact : styles.filling]}>
      <View
        accessible
        accessibilityLabel={message ? `${title}. ${message}` : title}
        accessibilityLiveRegion={role === 'alert' ? 'polite' : undefined}
        accessibilityRole={role}
        style={styles.words}
      >
        <View aria-hidden style={styles.icon}>
          {icon}
        </View>
        <Text
          maxFontSizeMultiplier={MAX_FONT_SCALE}
          style={[styles.title, titleStyle, blue && styles.blueTitle]}
        >
          {title}
        </Text>
        {message ? (
          <Text
            maxFontSizeMultiplier={MAX_FONT_SCALE}
            style={[styles.message, messageStyle, blue && styles.blueMessage]}
          >
            {message}
          </Text>
        ) : null}
      </View>
      {action ? (
        <Pressable
          accessibilityLabel={action.accessibilityLabel}
          accessibilityRole="button"
          onPress={action.onPress}
          style={({ pressed }) => [
            styles.button,
            { backgroundColor: action.color },
            blue && styles.blueButton,
            pressed && styles.pressed,
          ]}
        >
          <Text
            maxFontSizeMultiplier={action.maxFontScale}
            style={[styles.buttonText, action.textStyle, blue && styles.blueButtonText]}
          >
            {action.label}
          </Text>
        </Pressable>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { alignItems: 'center', justifyContent: 'center', paddingHorizontal: spacing.xl },
  filling: { flexGrow: 1, paddingVertical: spacing.xxxl },
  compact: { maxWidth: '100%', paddingVertical: spacing.xl },
  words: { alignItems: 'center', maxWidth: '100%' },
  icon: { marginBottom: spacing.base },
  title: { color: colors.text, textAlign: 'center' },
  message: { color: colors.textSecondary, marginTop: spacing.xs, textAlign: 'center' },
  button: {
    alignItems: 'center',
    borderRadius: borderRadius.full,
    justifyContent: 'center',
    marginTop: spacing.lg,
    maxWidth: '100%',
    minHeight: MIN_TOUCH_TARGET,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.sm,
  },
  buttonText: { color: colors.white, textAlign: 'center' },
  pressed: { opacity: 0.7 },
  // The standard styles carry a weight; Inter's faces are their own weight.
  blueTitle: { ...obType.title, color: obColors.ink, fontWeight: 'normal' },
  blueMessage: { ...obType.meta, color: obColors.inkBody, fontWeight: 'normal' },
  blueButton: {
    backgroundColor: obColors.action,
    borderRadius: obRadius.button,
    minHeight: obSize.button,
  },
  blueButtonText: { ...obType.button, color: obColors.headerInk, fontWeight: 'normal' },
});
