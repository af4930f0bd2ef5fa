import type { ReactNode } from 'react';
import { StyleSheet, Text, type TextStyle, View } from 'react-native';

import { Button } from '@/components/Button';
import { type Appearance, obColors, obType } from '@/components/theme/original-blue';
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
    /** Not of the original-blue look. */
    textStyle?: TextStyle;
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
        <Button
          accessibilityLabel={action.accessibilityLabel}
          appearance={appearance}
          fullWidth={false}
          onPress={action.onPress}
          style={[styles.button, !blue && styles.pill]}
          textStyle={blue ? undefined : action.textStyle}
          title={action.label}
        />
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
  button: { marginTop: spacing.lg, paddingVertical: spacing.sm },
  pill: { borderRadius: borderRadius.full, minHeight: MIN_TOUCH_TARGET },
  // The standard styles carry a weight; Inter's faces are their own weight.
  blueTitle: { ...obType.title, color: obColors.ink, fontWeight: 'normal' },
  blueMessage: { ...obType.meta, color: obColors.inkBody, fontWeight: 'normal' },
});
