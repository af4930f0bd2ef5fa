import { Pressable, StyleSheet, Text, type StyleProp, type ViewStyle } from 'react-native';

import { obColors, obType, type Appearance } from '@/components/theme/original-blue';
import { colors, spacing, typography } from '@/components/theme/tokens';
import { MIN_TOUCH_TARGET } from '@/constants/accessibility';

export type TextLinkProps = {
  text: string;
  /** Plain words before the link, part of the same press. */
  lead?: string;
  /** What a screen reader says in place of the words. */
  spoken?: string;
  /** What a screen reader adds: where the link leads. */
  hint?: string;
  onPress: () => void;
  role?: 'link' | 'button';
  disabled?: boolean;
  appearance?: Appearance;
  style?: StyleProp<ViewStyle>;
  testID?: string;
};

/** A way on that is less than a button: one line of text, as tall as a thumb. */
export function TextLink({
  text,
  lead = '',
  spoken = lead + text,
  hint,
  onPress,
  role = 'button',
  disabled = false,
  appearance,
  style,
  testID,
}: TextLinkProps) {
  const isBlue = appearance === 'original-blue';
  // At the left edge of a column its second line begins there too.
  const isAtStart = StyleSheet.flatten(style)?.alignSelf === 'flex-start';
  return (
    <Pressable
      testID={testID}
      accessibilityHint={hint}
      accessibilityRole={role}
      accessibilityLabel={spoken}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.target, (disabled || pressed) && styles.faded, style]}
    >
      <Text style={[isBlue ? styles.blueLead : styles.lead, isAtStart && styles.atStart]}>
        {lead}
        <Text style={isBlue ? styles.blueLink : styles.link}>{text}</Text>
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  target: {
    minHeight: MIN_TOUCH_TARGET,
    maxWidth: '100%',
    // A thumb's height holds room enough; the column's gap would add to it.
    marginVertical: -spacing.sm,
    alignItems: 'center',
    justifyContent: 'center',
  },
  faded: { opacity: 0.5 },
  atStart: { textAlign: 'left' },
  lead: { ...typography.subhead, color: colors.textSecondary, textAlign: 'center' },
  link: { fontWeight: '600', color: colors.actionText },
  blueLead: { ...obType.meta, color: obColors.inkBody, textAlign: 'center' },
  blueLink: { ...obType.metaStrong, color: obColors.action },
});
