import {
  ActivityIndicator,
  Image,
  Pressable,
  StyleSheet,
  Text,
  type ImageSourcePropType,
} from 'react-native';

import { obRadius } from '@/components/theme/original-blue';
import { colors, spacing } from '@/components/theme/tokens';
import { MIN_TOUCH_TARGET } from '@/constants/accessibility';
import { SOCIAL_PROVIDER_NAMES } from '@/services/sign-in/social-sign-in-copy';
import type { SocialProvider } from '@/services/sign-in/social-sign-in.store';

const MARKS: Readonly<Record<SocialProvider, ImageSourcePropType>> = {
  google: require('@/assets/auth/google-g.png'),
  facebook: require('@/assets/auth/facebook-f.png'),
};

type SocialSignInButtonProps = {
  provider: SocialProvider;
  onPress: () => void;
  busy?: boolean;
  disabled?: boolean;
};

/** Face and words follow what the providers ask of apps that show their mark. */
export function SocialSignInButton({
  provider,
  onPress,
  busy = false,
  disabled = false,
}: SocialSignInButtonProps) {
  const name = SOCIAL_PROVIDER_NAMES[provider];
  const label = busy ? `Opening ${name}…` : `Continue with ${name}`;
  const isOff = busy || disabled;

  return (
    <Pressable
      testID={`social-${provider}`}
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-busy={busy}
      aria-disabled={isOff}
      disabled={isOff}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        disabled && !busy && styles.disabled,
        pressed && styles.pressed,
      ]}
    >
      {busy ? (
        <ActivityIndicator size="small" color={colors.action} style={styles.mark} />
      ) : (
        <Image source={MARKS[provider]} style={styles.mark} accessible={false} />
      )}
      <Text style={styles.label} maxFontSizeMultiplier={2}>
        {label}
      </Text>
    </Pressable>
  );
}

const MARK_SIZE = 20;

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    alignSelf: 'center',
    gap: spacing.md,
    width: '100%',
    maxWidth: 400,
    minHeight: MIN_TOUCH_TARGET,
    paddingVertical: spacing.sm,
    paddingHorizontal: spacing.md,
    borderRadius: obRadius.button,
    backgroundColor: '#F2F2F2',
  },
  disabled: { opacity: 0.5 },
  pressed: { opacity: 0.7 },
  mark: { width: MARK_SIZE, height: MARK_SIZE },
  label: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: '500', color: '#1F1F1F' },
});
