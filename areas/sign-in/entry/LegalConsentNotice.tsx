import { useRouter } from 'expo-router';
import { StyleSheet, Text } from 'react-native';

import { obColors, obType } from '@/components/theme/original-blue';
import { Routes } from '@/constants/routes';
import { onOneLine } from '@/utils/on-one-line';

/** Says what a person agrees to by going on, with both documents one tap away. */
export function LegalConsentNotice({ testIDPrefix }: { testIDPrefix: string }) {
  const router = useRouter();
  const link = (text: string, tab: 'terms' | 'privacy') => (
    <Text
      accessibilityRole="link"
      testID={`${testIDPrefix}-${tab}-link`}
      onPress={() => router.push({ pathname: Routes.LEGAL, params: { tab } })}
      style={styles.link}
    >
      {onOneLine(text)}
    </Text>
  );
  return (
    <Text testID={`${testIDPrefix}-legal-notice`} style={styles.notice}>
      By continuing, you agree to our {link('Terms of Service', 'terms')} and{' '}
      {link('Privacy Policy', 'privacy')}.
    </Text>
  );
}

const styles = StyleSheet.create({
  // Roomy lines, so that a thumb finds the links.
  notice: {
    ...obType.small,
    lineHeight: 26,
    color: obColors.inkMuted,
    textAlign: 'center',
  },
  link: { color: obColors.action, textDecorationLine: 'underline' },
});
