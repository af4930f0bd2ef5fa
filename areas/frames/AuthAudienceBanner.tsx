import { StyleSheet, Text, View } from 'react-native';

import { obColors, obFont, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

export type AuthAudience = 'customer' | 'service_provider';

const AUTH_BRAND_CONTENT: Record<AuthAudience, { headline: string; lead: string }> = {
  customer: {
    headline: 'Compare written quotes before you book.',
    lead: 'Photos, quote and chat in one place.',
  },
  service_provider: {
    headline: 'Win real local jobs on your terms.',
    lead: 'Quote only on the jobs you want.',
  },
};

/** Says in two lines what the app does for the person who is about to sign in. */
export function AuthAudienceBanner({ audience = 'customer' }: { audience?: AuthAudience }) {
  const { headline, lead } = AUTH_BRAND_CONTENT[audience];
  return (
    <View testID="auth-mobile-role-banner" style={styles.box}>
      <Text style={styles.headline}>{headline}</Text>
      <Text style={styles.lead}>{lead}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    gap: spacing.xs,
    marginBottom: spacing.base,
    paddingHorizontal: spacing.base,
    paddingVertical: spacing.md,
    borderRadius: obRadius.photo,
    backgroundColor: obColors.blue,
  },
  headline: { ...obType.meta, color: obColors.headerInk, fontFamily: obFont.bold },
  lead: { ...obType.small, color: obColors.headerInk },
});
